// The commands that look at the screen.

#include "host/script/Player.h"

#include "engine/director/director.h"
#include "host/script/Film.h"
#include "host/script/ScreenView.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace host {

using ScreenView::isShown;

namespace {

constexpr float kRestSeconds = 0.6f; // longer than a popup takes to come
constexpr int kFramesOfFilm = 12;

/// Why a fact isn't as the words NAME, relation and number say; empty when it is.
std::string doubt(const std::vector<std::string>& words)
{
    const gorvanBase::Observable::Facts facts = ScreenView::facts();
    const auto fact = facts.find(words[0]);
    if (fact == facts.end()) return "the screen doesn't tell that";
    const int64_t is = fact->second, said = std::atoll(words[2].c_str());
    const std::pair<const char*, bool> relations[] = {{"=", is == said}, {"!=", is != said},
                                                      {"<", is < said},  {"<=", is <= said},
                                                      {">", is > said},  {">=", is >= said}};
    for (const auto& [sign, holds] : relations)
        if (words[1] == sign) return holds ? kHeld : "it is " + std::to_string(is);
    return "that's no way to compare";
}

std::vector<const engine::Node*> everyNode()
{
    std::vector<const engine::Node*> nodes;
    if (engine::Node* scene = engine::Director::get().running())
        engine::visit(scene, [&nodes](engine::Node* node) { nodes.push_back(node); });
    return nodes;
}

} // namespace

Steps Player::until(Words words)
{
    for (int frames = patience(words, 1); !isShown(words[0]); --frames) {
        if (frames == 0) co_return "it didn't appear";
        co_await kNextFrame;
    }
    co_return kHeld;
}

Steps Player::untilNot(Words words)
{
    for (int frames = patience(words, 1); isShown(words[0]); --frames) {
        if (frames == 0) co_return "it didn't go";
        co_await kNextFrame;
    }
    co_return kHeld;
}

Steps Player::expect(Words words)
{
    co_return isShown(words[0]) ? kHeld : "it isn't on the screen";
}

Steps Player::expectNot(Words words)
{
    co_return isShown(words[0]) ? "it is on the screen" : kHeld;
}

Steps Player::scene(Words words)
{
    co_return ScreenView::screenName() == words[0] ? kHeld : "another screen is running";
}

Steps Player::fact(Words words)
{
    co_return doubt(words);
}

Steps Player::untilFact(Words words)
{
    for (int frames = patience(words, 3); frames > 0 && !doubt(words).empty(); --frames)
        co_await kNextFrame;
    co_return doubt(words);
}

/// Until no request is under way and no node has arrived or left for a while. Things may still move.
Steps Player::rest(Words)
{
    std::vector<const engine::Node*> before;
    for (int frames = toFrames(kPatience), calm = 0; calm < toFrames(kRestSeconds); --frames) {
        if (frames == 0) co_return "things keep arriving or leaving";
        std::vector<const engine::Node*> now = everyNode();
        calm = now == before && !stage_.othersWork() ? calm + 1 : 0;
        before = std::move(now);
        co_await kNextFrame;
    }
    co_return kHeld;
}

bool Player::save(const engine::Image& picture, const std::string& path)
{
    using std::filesystem::perms;
    if (!picture.save(path)) return false;
    std::error_code error; // a file system without rights
    std::filesystem::permissions(path, perms::group_read | perms::others_read,
                                 std::filesystem::perm_options::add, error);
    return true;
}

Steps Player::shot(Words words)
{
    const std::string path = shots_ + '/' + words[0] + ".png";
    bool saved = false;
    stage_.takePicture([&](const engine::Image& picture) { saved = save(picture, path); });
    co_await kNextFrame;
    stage_.takePicture(nullptr);
    co_return saved ? kHeld : "the picture can't be written to " + path;
}

Steps Player::film(Words words)
{
    const std::string path = shots_ + '/' + words[0] + ".png";
    const int length = toFrames(number(words[1]));
    std::vector<engine::Image> pictures;
    for (int frame = 0; frame < length; ++frame) {
        if (frame * kFramesOfFilm >= static_cast<int>(pictures.size()) * length)
            stage_.takePicture([&](const engine::Image& picture) { pictures.push_back(picture); });
        co_await kNextFrame;
    }
    stage_.takePicture(nullptr);
    const bool saved = !pictures.empty() && save(filmStrip(pictures), path);
    co_return saved ? kHeld : "the picture can't be written to " + path;
}

Steps Player::tree(Words)
{
    std::printf("%s", ScreenView::tree().c_str());
    co_return kHeld;
}

} // namespace host
