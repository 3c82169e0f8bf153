// The title as content of other makers may have it.

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/archive/NtyPacker.h"
#include "framework/core/io/Directory.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "tests/play/gallery/Exhibits.h"

namespace {

/// Its film ends before the frame that a tap leads to.
void showShortFilm(engine::Node*)
{
    const std::string archive = gorvanBase::IO::Directory::getCachePath() + "/short_film.nty";
    gorvanBase::Data::NtyPacker packer(archive, *GorvanKeyKemo::getResourceKey());
    packer.add("resource_controller.json", R"({"resource": {"default": {"file_name": {
        "start_movie": "op_0001_3_anime_1.ssd", "movie_skip_to_frame": 99999,
        "download_bg": "dl_bg.png"}}}})");
    packer.finish();
    gorvanBase::util::GlobalNtyPool::addPatchNTY("DATA.DAT", archive, 1);
    ScreenRegister::open("StartScene");
}

} // namespace

std::vector<Exhibit> titleExhibits()
{
    return {{"short film", &showShortFilm}};
}
