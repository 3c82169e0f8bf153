#include "home/main/HomeTeam.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <array>

using namespace engine;

namespace {

constexpr Point kCentre = View::kCentre;
constexpr size_t kNameBytes = 64;
constexpr float kSpeechSeconds = 1;

/// Where the frames of the three others stand, and what is in them.
struct Place {
    Point frame;
    Point window;
    Point empty; ///< in the frame
};
constexpr std::array<Place, UserDeckInfo::kMembers> kPlaces = {{
    {}, // the leader has none
    {{30, 40}, {29.2f, 42.5f}, {0, 0}},
    {{82, 20}, {81.2f, 27.8f}, {0, 20}},
    {{134, 40}, {133, 36.8f}, {0, 0}},
}};

constexpr FontDefinition kName{
    .font = "TT_TelopMin-H",
    .size = 14,
    .align = Align::Left,
    .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2},
};
constexpr FontDefinition kSpeech{
    .font = "TT_TelopMin-H",
    .size = 12,
    .box = {230, 0},
    .shadow = FontDefinition::Shadow{.offset = {2, -2}, .opacity = 0.8f, .blur = 2},
};

const char* auraOf(int32_t rarity)
{
    if (rarity >= 300) return "srssr";
    return rarity >= 200 ? "r" : "n";
}

std::string leaderPicture(const UserCardInfo& leader)
{
    return fill("myp_chara_%d.png", {leader.number});
}

} // namespace

bool HomeTeam::init()
{
    showSubCharaFrame();
    showCharacters();
    return Node::init();
}

void HomeTeam::showSubCharaFrame()
{
    for (size_t i = 1; i < kPlaces.size(); ++i) {
        Ref<Sprite> frame = Sprite::createOrEmpty(fill("myp_frame_%d.png", {i}));
        frame->setPosition(kCentre + kPlaces[i].frame);
        addChild(frame, 5, kFirstFrameTag + static_cast<int>(i) - 1);
    }
}

void HomeTeam::showCharacters()
{
    for (size_t i = 1; i < kPlaces.size(); ++i)
        showMember(i);
    if (!deck_ || member(0).number < 1) return;
    showLeader(member(0));
    showLeaderName(member(0).name);
}

void HomeTeam::showLeader(const UserCardInfo& leader)
{
    Ref<Sprite> picture = Sprite::createOrEmpty(leaderPicture(leader));
    picture->setPosition(kCentre);
    addChild(picture, 4, kLeaderTag);
    showRarityAura(leader.rarity);

    Ref<Sprite> mark = Sprite::createOrEmpty("myp_leader.png");
    mark->setPosition(30, 188);
    addChild(mark, 8, kLeaderMarkTag);
}

void HomeTeam::showMember(size_t index)
{
    if (!deck_ || member(index).number < 1) {
        Ref<Sprite> empty = Sprite::createOrEmpty("myp_frame_empty.png");
        empty->setAnchor(0, 0);
        empty->setPosition(kPlaces[index].empty);
        child(kFirstFrameTag + static_cast<int>(index) - 1)->addChild(empty);
        return;
    }
    Ref<Sprite> window = Sprite::createOrEmpty(fill("myp_sub_bg_%s.png", {member(index).mainElement}));
    window->setPosition(kCentre + kPlaces[index].window);
    Ref<Sprite> picture = Sprite::createOrEmpty(fill("myp_sub_%d.png", {member(index).number}));
    picture->setAnchor(0, 0);
    window->addChild(picture);
    addChild(window, 6);
}

void HomeTeam::showRarityAura(int32_t rarity)
{
    for (const auto& [side, z] : {std::pair("back", 3), std::pair("front", 7)}) {
        const std::string name = fill("mypage_gion_gogogogo_0001_%s_%s_root.ssd", {auraOf(rarity), side});
        Ref<GXSSPlayerKemo> aura = GXSSPlayerKemo::create(name, 0);
        aura->setPosition(kCentre);
        addChild(aura, z);
    }
}

void HomeTeam::showLeaderName(const std::string& name)
{
    Ref<KemoLabelTTF> label =
        KemoLabelTTF::create(UtilFunc::createFormatStringWithSize(kNameBytes, "%s", {name}), kName);
    label->setAnchor(0, 0);
    label->setPosition(3, 163);
    label->shortenWidth(136); // up to the event's plate
    UIAnimation::fadeIn(label, 0.5f);
    UIAnimation::slidingInOrder(label, 0);
    addChild(label, 9, kNameTag);
}

void HomeTeam::mShowHukidashi(Node* screen)
{
    if (hukidashi_ || !deck_ || member(0).number < 1) return;
    const UserCardInfo& leader = member(0);

    Ref<ColorLayer> shade = ColorLayer::create(kBlack, 192);
    Ref<Sprite> picture = Sprite::createOrEmpty(leaderPicture(leader));
    picture->setPosition(kCentre);
    shade->addChild(picture);

    Ref<Sprite> window = Sprite::createOrEmpty("gasha_result_status_window_0000_tex_0000.png");
    window->setPosition(kCentre - Point{0, 100});
    window->setOpacity(200);
    window->setScale(0.9f);
    const Point middle{window->contentSize().width / 2, window->contentSize().height / 2};
    Ref<Sprite> name = Sprite::createOrEmpty(fill("cmn_charaname_%06d.png", {leader.character.characterId}));
    name->setPosition(middle + Point{0, 37});
    window->addChild(name);
    Ref<KemoLabelTTF> line = KemoLabelTTF::create(UtilFunc::getSerif(leader), kSpeech);
    line->setPosition(middle + Point{0, 5});
    window->addChild(line);
    shade->addChild(window);

    shade->run(sequence({delay(kSpeechSeconds), removeSelf()}));
    screen->addChild(shade, 26, kHukidashiTag);
    hukidashi_ = shade;
}

bool HomeTeam::endHukidashi()
{
    if (!hukidashi_) return false;
    hukidashi_->remove();
    return true;
}
