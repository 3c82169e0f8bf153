#include "game/core/loading/HttpDownLoadingLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/progress_bar.h"
#include "engine/text/label.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/util/Random.h"
#include "game/core/config/ResourceController.h"
#include "game/core/loading/LoadingIcon.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/UserConfig.h"

#include <cmath>

using namespace engine;

namespace {

enum Tag {
    kBackground = 1,
    kFlowing = 2,
    kContentsBase = 4,
    kBarFrame = 5,
    kBar = 6,
    kMessage = 7,
    kRemainingTime = 8,
    kDone = 9,
    kTotal = 10,
    kRunner = 11,
    kIdleAnime = 100, // and the index of the creature
    kTapAnime = 200,
    kWifiNotice = 300,
    kSlideAction = 301,
    kSlide = 302,
    kNextSlide = 303,
    kIndicator = 304,
};

constexpr Size kWindow = View::kDesign;
constexpr Point kAnimePlace{kWindow.width / 2, kWindow.height / 2 + 4};
constexpr float kReach = 25; // of a tap on the creature
constexpr Point kSlidePlace{kWindow.width / 2, 319.25f};
constexpr int kSlides = 22;
constexpr float kSlideSeconds = 12, kSlideChangeSeconds = 0.8f;
constexpr float kRunnerY = 105;

constexpr const char* kNumberFont = "Formal436BT-Regular";
constexpr const char* kTextFont = "TT_TelopMin-B";

/// A text that is read over any picture.
Ref<Label> outlined(const std::string& text, const char* font, float size)
{
    constexpr Colour kInk{30, 24, 58};
    Ref<Label> label = Label::create(text, font, size);
    label->setOutline(kInk, size / 8);
    return label;
}

Ref<Sprite> slidePicture(int number)
{
    Ref<Sprite> slide = Sprite::createOrEmpty("dl_tutee_" + std::to_string(number) + ".png");
    slide->setPosition(kSlidePlace);
    return slide;
}

std::string themed(ResourceController::kResource resource)
{
    return ResourceController::getInstance()->getFileName(resource);
}

/// The full design comes softly over the one before it.
void appear(Node* node)
{
    node->setOpacity(0);
    node->run(fadeIn(0.25f));
}

void place(Node* node, Point position)
{
    if (node) node->setPosition(position);
}

} // namespace

bool HttpDownLoadingLayer::init()
{
    if (!Layer::init()) return false;
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    indicatorPosition_ = {kWindow.width * 0.7f, kWindow.height * 0.4f};
    Ref<Sprite> background = Sprite::createOrEmpty(themed(ResourceController::kDownloadBackground));
    background->setPosition(View::kCentre);
    addChild(background, 0, kBackground);
    readLoadingAnimes();
    showLoadingAnime();
    addBar();
    return true;
}

HttpDownLoadingLayer::~HttpDownLoadingLayer()
{
    UserConfig::saveConfig(); // the next hint
}

// The creature

/// The themes are there once the title has fetched its own containers.
void HttpDownLoadingLayer::readLoadingAnimes()
{
    if (!GameData::getInstance().isBeforeStartChecked) {
        loadingAnimes_ = {{"load_anime_anime_1_chapter_1.ssd", "load_anime_tap_anime_1_chapter_1.ssd"}};
        return;
    }
    const auto& files = ResourceController::getInstance()->getTheme().loading;
    for (size_t i = 0; i < files.animations.size(); ++i) {
        const std::string& tap = files.taps[i];
        loadingAnimes_.push_back(
            {files.animations[i], tap.empty() ? files.animations[i] : tap, files.links[i]});
    }
}

void HttpDownLoadingLayer::showLoadingAnime()
{
    if (loadingAnimes_.empty()) return;
    if (Node* old = loadingAnime_) old->remove();
    const tagLoadingAnimeSet& anime = loadingAnimes_[currentAnime_];
    if (anime.idle == anime.tap && anime.link != 0) return playTapAnime();

    isTapped_ = anime.idle == anime.tap;
    Ref<GXSSPlayerKemo> idle = GXSSPlayerKemo::create(anime.idle, 0);
    idle->setPosition(kAnimePlace);
    addChild(idle, 6, kIdleAnime + static_cast<int>(currentAnime_));
    loadingAnime_ = idle;
}

void HttpDownLoadingLayer::playTapAnime()
{
    if (Node* old = loadingAnime_) old->remove();
    isTapped_ = true;
    Ref<GXSSPlayerKemo> tap = GXSSPlayerKemo::create(loadingAnimes_[currentAnime_].tap, 1);
    tap->setPosition(kAnimePlace);
    tap->setCallbackForEndOfAnimation(bind(this, &HttpDownLoadingLayer::tapAnimeEnded));
    addChild(tap, 6, kTapAnime + static_cast<int>(currentAnime_));
    loadingAnime_ = tap;
}

void HttpDownLoadingLayer::tapAnimeEnded()
{
    if (loadingAnimes_.empty()) return;
    if (const int link = loadingAnimes_[currentAnime_].link) return changeLoadingAnime(link - 1);
    showLoadingAnime();
}

void HttpDownLoadingLayer::changeLoadingAnime(int index)
{
    if (loadingAnimes_.empty()) return;
    const int last = static_cast<int>(loadingAnimes_.size()) - 1;
    currentAnime_ =
        static_cast<size_t>(index < 0 ? gorvanBase::Random::between(0, last) : std::min(index, last));
    showLoadingAnime();
}

void HttpDownLoadingLayer::touchEnded(Touch* touch)
{
    const Point distance = toLocal(touch->location()) - kAnimePlace;
    const bool hits = std::abs(distance.x) <= kReach && std::abs(distance.y) <= kReach;
    if (hits && !isTapped_ && !loadingAnimes_.empty()) playTapAnime();
}

// How far it is

void HttpDownLoadingLayer::addBar()
{
    constexpr Point kPlace{kWindow.width / 2, kWindow.height * 0.35f};
    const auto add = [&](const Ref<Node>& node, Point position, int z, int tag, Point anchor = {0.5f, 0.5f}) {
        node->setAnchor(anchor.x, anchor.y);
        node->setPosition(position);
        addChild(node, z, tag);
    };
    add(Sprite::createOrEmpty("bdl_bar1.png"), kPlace, 7, kBarFrame);
    add(ProgressBar::create("bdl_bar2.png"), kPlace, 8, kBar);
    add(outlined("", kTextFont, 14), kPlace + Point{0, 25}, 11, kMessage);
    add(outlined("0 ", kNumberFont, 15), kPlace, 9, kDone, {1, 0.5f});
    add(outlined("/ 0", kNumberFont, 15), kPlace, 9, kTotal, {0, 0.5f});
}

void HttpDownLoadingLayer::setQuantity(int done, int total)
{
    const float part = total >= 1 && done <= total ? static_cast<float>(done) / static_cast<float>(total) : 0;
    if (auto* bar = child<ProgressBar>(kBar)) bar->setPercent(part * 100);
    place(child(kRunner), {part * kWindow.width, kRunnerY});
    if (auto* label = child<Label>(kDone)) label->setText(std::to_string(done) + " ");
    if (auto* label = child<Label>(kTotal); label && total > 0) label->setText("/ " + std::to_string(total));
}

void HttpDownLoadingLayer::changeMessage(const std::string& text)
{
    if (auto* label = child<Label>(kMessage)) label->setText(text);
}

void HttpDownLoadingLayer::changeRemainingTimeMessage(const std::string& text)
{
    if (auto* label = child<Label>(kRemainingTime)) label->setText(text);
}

void HttpDownLoadingLayer::setLoadingVisible(bool visible)
{
    for (int tag : {kBarFrame, kBar, kDone, kTotal, kRunner})
        if (Node* node = child(tag)) node->setVisible(visible);
}

void HttpDownLoadingLayer::ShowLoadingIndicator()
{
    removeChild(kIndicator);
    Ref<Sprite> icon = createLoadingIcon();
    icon->setScale(0.3f);
    icon->setPosition(indicatorPosition_);
    addChild(icon, 12, kIndicator);
}

// The hints

void HttpDownLoadingLayer::showSlide()
{
    if (child(kSlide)) return;
    slideNumber_ = UserConfig::getSlideNumber();
    if (slideNumber_ < 0 || slideNumber_ >= kSlides) slideNumber_ = 0;
    Ref<Sprite> slide = slidePicture(slideNumber_);
    appear(slide);
    addChild(slide, 5, kSlide);
    every<&HttpDownLoadingLayer::changeSlide>(kSlideSeconds);
}

void HttpDownLoadingLayer::changeSlide()
{
    Node* old = child(kSlide);
    if (!old || isRunning(kSlideAction)) return;
    slideNumber_ = (slideNumber_ + 1) % kSlides;
    UserConfig::setSlideNumber(slideNumber_);

    Ref<Sprite> next = slidePicture(slideNumber_);
    next->setOpacity(0);
    addChild(next, 4, kNextSlide);
    Ref<Action> change = sequence(
        {together({onNode(old, fadeOut(kSlideChangeSeconds)), onNode(next, fadeIn(kSlideChangeSeconds))}),
         call(bind(this, &HttpDownLoadingLayer::slideChanged))});
    change->setTag(kSlideAction);
    run(change);
}

void HttpDownLoadingLayer::slideChanged()
{
    removeChild(kSlide);
    Node* next = child(kNextSlide);
    next->setTag(kSlide);
    next->setZ(5);
}

// The full design

void HttpDownLoadingLayer::changeFullDesign()
{
    if (child(kRunner)) return;
    indicatorPosition_ = {kWindow.width * 0.7f, kWindow.height * 0.1f};
    if (Node* anime = loadingAnime_) anime->remove();
    loadingAnimes_.clear();
    addLandscape();

    constexpr Point kBarPlace{kWindow.width / 2, 30};
    for (int tag : {kBarFrame, kBar, kDone, kTotal})
        place(child(tag), kBarPlace);
    if (Node* message = child(kMessage)) {
        message->setAnchor(0, 0.5f);
        message->setPosition(100, kBarPlace.y + 20);
        message->run(forever(sequence({fadeOut(1), fadeIn(1), delay(1)})));
    }
    Ref<Label> time = outlined("", kTextFont, 14);
    time->setAnchor(1, 0.5f);
    time->setPosition(kWindow.width - 20, kBarPlace.y + 20);
    addChild(time, 11, kRemainingTime);
    Ref<Label> notice = Label::create("WiFi環境でのダウンロードを推奨します", "TT_NewCezanne-M", 11, kWindow);
    notice->setAnchor(0, 1);
    notice->setPosition(0, 15);
    addChild(notice, 11, kWifiNotice);
    setLoadingVisible(true);
}

void HttpDownLoadingLayer::addLandscape()
{
    constexpr float kFlowSeconds = 5;
    for (int i = 0; i < 2; ++i) {
        Ref<Sprite> hills = Sprite::createOrEmpty("dl_bg_scroll.png");
        const auto [width, height] = hills->contentSize();
        const Point start{kWindow.width / 2 + width * static_cast<float>(i), height / 2};
        hills->setPosition(start);
        hills->run(forever(sequence({moveBy(kFlowSeconds, {-width, 0}), engine::place(start)})));
        appear(hills);
        addChild(hills, 1, kFlowing);
    }
    Ref<Sprite> base = Sprite::createOrEmpty("dl_bg_contents_base.png");
    base->setPosition(kSlidePlace);
    appear(base);
    addChild(base, 3, kContentsBase);

    Ref<GXSSPlayerKemo> runner = GXSSPlayerKemo::create(themed(ResourceController::kDownload), 0);
    runner->setPosition(0, kRunnerY);
    addChild(runner, 10, kRunner);
}

void HttpDownLoadingLayer::stopMoveFlowingAction()
{
    for (Node* node : children())
        if (node->tag() == kFlowing) node->stopActions();
}
