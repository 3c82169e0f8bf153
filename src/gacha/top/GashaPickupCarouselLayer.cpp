#include "gacha/top/GashaPickupCarouselLayer.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace {

constexpr Size kArea{260, 70};
constexpr Point kPlace{50, 70};
/// So much of a face lies under its neighbour.
constexpr float kOverlap = 15;

float stepOf(const Sprite& unit)
{
    return unit.contentSize().width - kOverlap;
}

} // namespace

void GashaPickupCarouselLayer::show(const std::vector<int32_t>& unitNumbers)
{
    constexpr size_t kFull = 4;
    constexpr float kSecondsBetweenSteps = 1.5f;
    setColour(kWhite);
    setOpacity(0);
    setContentSize(kArea);
    setPosition(kPlace);

    float x = kArea.width - 5;
    for (const int32_t number : createUnitCardNumbers(unitNumbers)) {
        const Ref<Sprite> unit = Sprite::create(fill("zyn_turnc_ally_%d.png", {number}));
        if (!unit) continue;
        x -= stepOf(*unit);
        unit->setAnchor(0, 0);
        unit->setPosition(x, 0);
        addChild(unit);
        units_.push_back(unit);
    }
    if (units_.size() < kFull) leftAdjust();
    startUpdate();
    update(0);
    if (units_.size() > kFull) { // those that stand still are whole
        setClips(true);
        every<&GashaPickupCarouselLayer::updateSpritesAnimation>(kSecondsBetweenSteps);
    }
}

/// Five would leave a gap while they go round.
std::vector<int32_t> GashaPickupCarouselLayer::createUnitCardNumbers(const std::vector<int32_t>& unitNumbers)
{
    std::vector<int32_t> numbers = unitNumbers;
    if (numbers.size() == 5) numbers.insert(numbers.end(), unitNumbers.begin(), unitNumbers.end());
    return numbers;
}

/// Few units stand at the left end.
void GashaPickupCarouselLayer::leftAdjust()
{
    if (units_.empty()) return;
    float x = units_.back()->contentSize().width;
    for (auto unit = units_.rbegin(); unit != units_.rend(); ++unit) {
        (*unit)->setPosition(x, (*unit)->position().y);
        x += stepOf(**unit);
    }
}

void GashaPickupCarouselLayer::updateSpritesAnimation()
{
    constexpr float kSeconds = 0.2f;
    for (const Ref<Sprite>& unit : units_)
        unit->run(moveBy(kSeconds, {stepOf(*unit), 0}));
}

/// Who has left on the right comes back at the left end of the row.
void GashaPickupCarouselLayer::update(float)
{
    for (size_t i = 0; i < units_.size(); ++i) {
        Sprite& unit = *units_[i];
        const float x = unit.position().x;
        unit.setVisible(x > 0 && x < kArea.width);
        if (x <= kArea.width) continue;
        const Sprite& leftmost = *units_[i == 0 ? units_.size() - 1 : i - 1];
        unit.setPosition(leftmost.position().x - stepOf(unit), unit.position().y);
    }
}
