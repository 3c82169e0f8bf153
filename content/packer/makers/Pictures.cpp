/*
 * Turns each picture recipe into a product that draws it and encodes it as PNG when asked. The key
 * joins the recipe's own key with a stamp of the packer's code.
 */
#include "Recipe.h"
#include "drawing/Png.h"
#include "makers/Makers.h"

#include <memory>

namespace content {

std::vector<Product> makePictures(const std::string& contentFolder)
{
    const std::string code = codeStamp(contentFolder + "/packer");
    std::vector<Product> products;
    for (Recipe& read : readRecipes(contentFolder)) {
        // The function below outlives this loop, so it shares ownership of the recipe.
        const auto recipe = std::make_shared<const Recipe>(std::move(read));
        products.push_back({recipe->name, recipe->text("pack"), recipe->key() + code, [recipe] {
                                art::Pen pen(recipe->width, recipe->height);
                                draw(pen, *recipe);
                                return art::toPng(pen.surface());
                            }});
    }
    return products;
}

} // namespace content
