/*
 * Gathers the products of all makers into one list, then lets finished files replace or join them.
 * codeStamp() boils source code down to one number for use in keys.
 */
#include "Maker.h"

#include "Files.h"
#include "makers/Makers.h"

#include <algorithm>
#include <filesystem>

namespace content {

const std::vector<Maker>& makers()
{
    static const std::vector<Maker> all = {
        makePictures, makePictureLetters, makeFonts, makeMotions,
        makeSounds,   makeStories,        makeTexts, makeWorld,
    };
    return all;
}

std::vector<Product> allProducts(const std::string& contentFolder)
{
    std::vector<Product> products;
    for (const Maker maker : makers())
        std::ranges::move(maker(contentFolder), std::back_inserter(products));
    for (const std::filesystem::path path : filesBelow(contentFolder + "/files")) {
        // The folder right above the file names the pack. The key comes from the bytes, which are
        // read again only when the product is made.
        Product finished{path.filename(), path.parent_path().filename(), hex(hashOf(readFile(path))),
                         [path] { return readFile(path); }};
        // Compares names alone, so a finished file can also move a product to another pack.
        const auto made = std::ranges::find(products, finished.name, &Product::name);
        if (made == products.end())
            products.push_back(std::move(finished));
        else
            *made = std::move(finished);
    }
    return products;
}

std::string codeStamp(const std::string& folder)
{
    uint64_t hash = 0;
    for (const char* ending : {".h", ".cpp"})
        for (const std::string& path : filesBelow(folder, ending))
            hash = hashOf(readFile(path), hash);
    return hex(hash);
}

} // namespace content
