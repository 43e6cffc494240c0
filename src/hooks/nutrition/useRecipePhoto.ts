/*
 * Sends a recipe's picture to the server or has the server make one, as two separate mutations
 * that share `recipeId` and `hasPhoto`. Each refreshes the recipes and then reports, and `busy`
 * tells which one is under way.
 */
import { useMutation } from '@tanstack/react-query'
import { asShownPicture } from '@/hooks/media/shownPicture'
import { toast } from '@/hooks/toast'
import { generateRecipeImage, uploadRecipeImage } from '@/lib/nutrition/api'
import { recipesChanged } from '@/lib/nutrition/cache'

/** Gives a recipe a photo, uploaded or made by the server. The lists show it before the message does. */
export function useRecipePhoto(recipeId: string, hasPhoto: boolean) {
  const upload = useMutation({
    mutationFn: async (image: File) => uploadRecipeImage(recipeId, await asShownPicture(image), hasPhoto),
    meta: { failed: 'Could not upload that image.' },
    // The mutation stays pending until this promise settles, so `busy` holds through the refresh
    // as well.
    onSuccess: async () => {
      await recipesChanged()
      toast.success(hasPhoto ? 'Photo replaced' : 'Photo uploaded')
    },
  })
  const generate = useMutation({
    mutationFn: () => generateRecipeImage(recipeId, hasPhoto),
    meta: { failed: 'Could not generate the photo.' },
    onSuccess: async () => {
      await recipesChanged()
      toast.success(hasPhoto ? 'New photo ready' : 'Photo ready')
    },
  })
  // Should both be pending, `busy` names the upload.
  return {
    upload: upload.mutate,
    generate: generate.mutate,
    busy: upload.isPending ? ('upload' as const) : generate.isPending ? ('generate' as const) : null,
  }
}
