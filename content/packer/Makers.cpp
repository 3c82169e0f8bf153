#include "Maker.h"

#include "Files.h"
#include "makers/Makers.h"

namespace content {

const std::vector<Maker>& makers()
{
    static const std::vector<Maker> all = {
        makePictures, makePictureLetters, makeFonts, makeMotions, makeTexts,
    };
    return all;
}

std::string codeStamp()
{
    static const std::string stamp = hex(hashOf(readFile("/proc/self/exe")));
    return stamp;
}

} // namespace content
