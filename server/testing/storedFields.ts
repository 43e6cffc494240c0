/*
 * Reads the server's types with the compiler and turns them into dotted paths. Starting from
 * `server/main.ts`, it searches the program's files below `server/` for calls of `collection` that
 * have a type argument and a literal name, then walks down each record type. One set gathers the
 * paths, so a field reached twice counts once.
 */
import { fileURLToPath } from 'node:url'
import { isCallExpression, isStringLiteral, type Node } from 'typescript/ast'
import { API, type Type } from 'typescript/sync'

const fileAt = (path: string) => fileURLToPath(new URL(`../../${path}`, import.meta.url))

/**
 * The fields of every kind of record, also those inside others: "client_pauses.until", "workouts.content_json.notes". The
 * compiler tells them by the types, so that it makes no difference what the demonstration or a test stores.
 */
export function storedFields(): string[] {
  const api = new API()
  try {
    const { options: compilerOptions } = api.parseConfigFile(fileAt('tsconfig.json'))
    const server = { rootFiles: [fileAt('server/main.ts')], compilerOptions }
    const { program, checker } = api.createSnapshot({ createPrograms: [server] }).getProjects()[0]!
    const fields = new Set<string>()

    function addFieldsOf(type: Type, path: string, within: Type[] = []) {
      // Each member of a union is walked under the same path, so `{ a: string } | null` still
      // yields `a`; the union itself then stops at the check below.
      if (type.isUnionType()) for (const one of type.getTypes()) addFieldsOf(one, path, within)
      const parts = type.isIntersectionType() ? type.getTypes() : [type]
      // `within` holds the types on the way down to here, so a type that contains itself ends,
      // while one used by two separate fields is listed under both.
      if (within.includes(type) || !parts.every((part) => part.isObjectType())) return
      for (const { valueType } of type.getIndexInfos()) addFieldsOf(valueType, path, [...within, type])
      // The items were already walked through the index signature above. Going on would list
      // `length`, `map` and the like as fields.
      if (checker.isArrayLikeType(type)) return
      for (const field of type.getProperties()) {
        fields.add(`${path}.${field.name}`)
        addFieldsOf(checker.getTypeOfSymbol(field), `${path}.${field.name}`, [...within, type])
      }
    }

    function findCollections(node: Node) {
      if (isCallExpression(node) && node.expression.getText() === 'collection') {
        const [kind] = node.arguments
        const [record] = node.typeArguments ?? []
        if (record && isStringLiteral(kind!)) addFieldsOf(checker.getTypeFromTypeNode(record)!, kind.text)
      }
      node.forEachChild(findCollections)
    }

    for (const file of program.getSourceFileNames()) {
      const source = file.startsWith(fileAt('server/')) ? program.getSourceFile(file) : undefined
      if (source?.text.includes('collection<')) findCollections(source)
    }
    return [...fields]
  } finally {
    api.close()
  }
}
