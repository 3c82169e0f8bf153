#include "quest/stages/GlimrockAdventureChapterUI.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/json/JSON.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/StageRows.h"

#include <algorithm>

using namespace engine;

namespace {

using Base = GlimrockAdventureChapterUIBase;
using Row = Base::Row;
constexpr float kMiddle = Base::kMiddle;

/// The layers of a row, from the back.
enum Z { kPieceZ = 200, kSceneryZ = 300, kPlateZ = 400, kOnPlateZ = 500, kStartEffectZ = 1001 };

/// Where a row's plate stands, and what is on it.
struct PlateLayout {
    Point anchor;
    Point plate, number, thumbnail, title, cleared, chest;
};

bool isEven(const Row& row)
{
    return row.index % 2 == 0;
}

void drawClosedPlate(Node* node, const Row& row, int chapter, const PlateLayout& layout)
{
    const Node* plate =
        put(node, ColorBlendSpriteKemo::create(fill("qst%02d_chapter_bg_close.png", {chapter})), layout.plate,
            layout.anchor, kPlateZ, Base::kClosedPlateTag);
    if (row.stage.status == StageStatus::kComingSoon)
        put(node, "adventure_map_coming_soon.png", plate->bounds().centre(), Anchor::kCentre, kOnPlateZ);
}

void drawOpenPlate(Node* node, const Row& row, int part, const PlateLayout& layout)
{
    const GlimrockAdventureDispInfo& stage = row.stage;
    const char* difficulty = stage.difficulty == kUltimateDifficulty ? "ultimate"
                             : stage.difficulty == kHardDifficulty   ? "hard"
                                                                     : "normal";
    put(node, ColorBlendSpriteKemo::create(fill("adventure_chapter_bg_%s.png", {difficulty})), layout.plate,
        layout.anchor, kPlateZ, Base::kOpenPlateTag);

    const auto add = [&](const std::string& picture, Point place) {
        return put(node, picture, place, layout.anchor, kOnPlateZ);
    };
    add(fill("adventure_chapter_%02d.png", {stage.subsectionId}), layout.number);
    const Sprite* left = add(fill("qst%02d_scene_thumb_%02d_left.png", {part, row.index}), layout.thumbnail);
    add(fill("qst%02d_scene_thumb_%02d_right.png", {part, row.index}),
        layout.thumbnail + Point{left->contentSize().width + 6, 0});
    add(fill("qst%02d_title_%02d.png", {part, row.index}), layout.title);
    if (stage.status == StageStatus::kCleared) add("qst_stage_btn_clear.png", layout.cleared);
    if (const auto chest = StageRows::chestPicture(stage.allQuestRewardComplete)) add(*chest, layout.chest);
}

/// Also makes the node as large as the picture.
void fillWith(Node* node, const std::string& picture, Point place, Point anchor = Anchor::kCentre, int z = 0,
              int tag = kNoTag)
{
    node->setContentSize(put(node, picture, place, anchor, z, tag)->contentSize());
}

GXSSPlayerKemo* playOnce(Node* parent, const std::string& animation, float y, int z, int tag = kNoTag)
{
    return put(parent, GXSSPlayerKemo::create(animation, 1), {kMiddle, y}, Anchor::kCentre, z, tag);
}

/// What chapters 1 and 2 share: beside each plate stands a piece of scenery.
class IllustratedChapter : public Base {
public:
    IllustratedChapter(int chapter, float lift, float headerY)
        : chapter_(chapter), lift_(lift), headerY_(headerY)
    {
    }

    void setupItem(const Row& row, Node* node, bool asClosed) const override
    {
        const bool isClosed = asClosed || row.stage.isClosed();
        fillWith(node,
                 fill("qst%02d_map_%02d%s.png",
                      {chapter_, row.index + 1, isClosed ? closedSuffix(asClosed) : "_on"}),
                 {kMiddle, 0}, Anchor::kCentre, kPieceZ, kMapPieceTag);
        put(node, fill("qst%02d_bg_illust_%03d.png", {chapter_, row.index}), {isEven(row) ? 71.f : 209.f, 50},
            Anchor::kCentre, kSceneryZ)
            ->setColour(isClosed ? Colour{50, 50, 50} : kWhite);
        if (isClosed)
            drawClosedPlate(node, row, chapter_, layoutOf(row));
        else
            drawOpenPlate(node, row, chapter_, layoutOf(row));
    }

    void setupHeader(Node* header, bool isCompleted) const override
    {
        fillWith(header, headerPicture(isCompleted ? "on" : "off"), headerPlace(), Anchor::kCentre, 0,
                 kMapPieceTag);
    }

protected:
    virtual const char* closedSuffix(bool isOpening) const { return ""; }
    std::string headerPicture(const char* look) const
    {
        return fill("qst%02d_top_illust_%s.png", {chapter_, look});
    }
    Point headerPlace() const { return {kMiddle, headerY_}; }

private:
    PlateLayout layoutOf(const Row& row) const
    {
        const auto at = [&](float even, float odd, float y) {
            return Point{isEven(row) ? even : odd, y + lift_};
        };
        return {.anchor = Anchor::kCentre,
                .plate = at(206, 74, 27),
                .number = at(171, 39, 70),
                .thumbnail = at(171, 38, 31),
                .title = at(207, 74, -10),
                .cleared = at(223, 91, 66),
                .chest = at(261, 129, 70)};
    }

    const int chapter_;
    const float lift_;
    const float headerY_;
};

class GlimrockAdventureChapterUIPart1 : public IllustratedChapter {
public:
    GlimrockAdventureChapterUIPart1() : IllustratedChapter(1, 0, 76) {}

    /// The harder ways leave out the prologue.
    void setupFooter(Node* foot) const override
    {
        foot->setZ(101);
        if (StageMapData::sharedData().getDispDifficulty() == kNormalDifficulty)
            fillWith(foot, "qst01_map_00_on.png", {kMiddle, -40});
        else
            fillWith(foot, "qst01_map_01mask.png", {kMiddle, 53});
    }

    /// The light runs over the road, below plate and scenery.
    int getShowNextStageEffectZOrder(const Node*) const override { return kPieceZ + 1; }

    GXSSPlayerKemo* showChapterClearEffect(Node* header) const override
    {
        put(header, headerPicture("base"), headerPlace());
        playOnce(header, "qst_1_map_finish_0001_anime.ssd", 76, -1);
        return put(header, GXSSPlayerKemo::create("qst_1_map_mask_0001_anime.ssd", 1), {144, 59},
                   Anchor::kCentre, 1, kClearEffectTag);
    }
    int getChapterClearEffectPauseFrame() const override { return 280; }
    bool fadesChapterClearEffect() const override { return false; }

private:
    const char* closedSuffix(bool isOpening) const override { return isOpening ? "" : "_off"; }
};

class GlimrockAdventureChapterUIPart2 : public IllustratedChapter {
public:
    GlimrockAdventureChapterUIPart2() : IllustratedChapter(2, 3, 108) {}

    void setupFooter(Node* foot) const override
    {
        foot->setZ(101);
        fillWith(foot, "qst02_map_00.png", {kMiddle, 54});
    }

    float getShowNextStageEffectPositionY() const override { return 3.5f; }
    float getShowNextStageEffectFlashPositionY() const override { return 3; }

    GXSSPlayerKemo* setupChapterStartEffect(Node* foot) const override
    {
        return playOnce(foot, "qst_2_map_mask_0001_anime.ssd", 54, kStartEffectZ);
    }

    GXSSPlayerKemo* showChapterClearEffect(Node* header) const override
    {
        setupHeader(header, true);
        return playOnce(header, "qst_2_map_finish_0001_anime.ssd", 116, 1, kClearEffectTag);
    }
    int getChapterClearEffectPauseFrame() const override { return 170; }
};

/// Parts 3 to 5, in which footprints lead from one stage to the next.
class GlimrockAdventureChapterUIPart3 : public Base {
public:
    GlimrockAdventureChapterUIPart3(int part, JSON::Value walks) : part_(part)
    {
        for (JSON::Value walk : walks) {
            std::vector<WorkInfo>& steps = walks_.emplace_back();
            for (JSON::Value step : walk) {
                const auto whole = [&](const char* key) {
                    return static_cast<float>(JSON::getInteger32(step, key));
                };
                steps.push_back(
                    {{whole("x"), whole("y")}, whole("rot"), JSON::getString(step, "anim") + ".ssd"});
            }
        }
    }

    void setupItem(const Row& row, Node* node, bool asClosed) const override
    {
        const bool isClosed = asClosed || row.stage.isClosed();
        const bool isFar = row.followsClosed || (asClosed && row.stage.status == StageStatus::kClosed);
        fillWith(node,
                 fill("qst%02d_map_%02d_%s.png", {part_, row.index + 1,
                                                  !isClosed ? "on"
                                                  : isFar   ? "off"
                                                            : "on_half"}),
                 {kMiddle, 0}, Anchor::kFoot, kPieceZ, kMapPieceTag);
        if (isClosed)
            drawClosedPlate(node, row, 3, layoutOf(row));
        else
            drawOpenPlate(node, row, part_, layoutOf(row));
    }

    void setupHeader(Node* header, bool isCompleted) const override
    {
        fillWith(header, fill("qst%02d_top_%s.png", {part_, isCompleted ? "on" : "off"}), {kMiddle, -60},
                 Anchor::kFoot, 0, kMapPieceTag);
        header->setContentSize({header->contentSize().width, header->contentSize().height + 50});
    }

    void setupFooter(Node* foot) const override
    {
        const Ref<Sprite> picture = Sprite::create(fill("qst%02d_map_00_on.png", {part_}));
        if (!picture) return;
        const Size size = picture->contentSize();
        put(foot, picture, {size.width / 2 - 20, -100}, Anchor::kFoot);
        foot->setContentSize({size.width, std::max(0.f, size.height - 146)});
    }

    Ref<Node> createNextStageEffect(int rowIndex) const override
    {
        if (rowIndex < 1 || rowIndex > std::ssize(walks_)) return nullptr;
        Ref<Node> walk = Node::create();
        for (const WorkInfo& step : walks_[static_cast<size_t>(rowIndex - 1)])
            put(walk, GXSSPlayerKemo::create(step.animation, 1), Point{kMiddle, 100} + step.place)
                ->setRotation(step.rotation);
        return walk;
    }

    GXSSPlayerKemo* setupChapterStartEffect(Node* foot) const override
    {
        return playOnce(foot, fill("qst_%d_map_open_0001_anime.ssd", {part_}), 80, kStartEffectZ);
    }

    GXSSPlayerKemo* showChapterClearEffect(Node* header) const override
    {
        setupHeader(header, true);
        return playOnce(header, fill("qst_%d_map_finish_0001_anime.ssd", {part_}), 70, 1, kClearEffectTag);
    }
    int getChapterClearEffectPauseFrame() const override { return part_ == 5 ? 150 : 250; }

private:
    /// One step of a walk.
    struct WorkInfo {
        Point place;
        float rotation = 0;
        std::string animation;
    };

    static PlateLayout layoutOf(const Row& row)
    {
        const Point foot{isEven(row) ? 212.f : 68.f, row.index == 0 ? 55.f : 40.f};
        return {.anchor = Anchor::kFoot,
                .plate = foot,
                .number = foot + Point{-35, 86},
                .thumbnail = foot + Point{-36, 42},
                .title = foot + Point{0, 2},
                .cleared = foot + Point{18, 88},
                .chest = foot + Point{55, 86}};
    }

    const int part_;
    std::vector<std::vector<WorkInfo>> walks_; // the first one leads to row 1
};

} // namespace

std::unique_ptr<Base> Base::create(int partIndex)
{
    if (partIndex < 0 || partIndex >= StageMapData::kStoryParts) return nullptr;
    const int part = partIndex + 1;
    if (part == 1) return std::make_unique<GlimrockAdventureChapterUIPart1>();
    if (part == 2) return std::make_unique<GlimrockAdventureChapterUIPart2>();
    const auto walks = JSON::parseFile(fill("qst%02d_map_walk.json", {part}));
    if (!walks) return nullptr;
    return std::make_unique<GlimrockAdventureChapterUIPart3>(part, walks->getRoot().getValue("data"));
}
