import { Navigate, useParams } from 'react-router'

/** The address of a form leads to its builder. */
export default function FormDetail() {
  const { id } = useParams()
  return <Navigate replace to={id ? `/forms/${encodeURIComponent(id)}/builder` : '/forms'} />
}
