#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "quest/stages/AnimeStageStrip.h"
#include "quest/stages/MapTalk.h"

class KemoLabelTTF;
class StageListScene;

/// The first side map: a host who talks when tapped, a board, four round signs, and its stages.
class AnimeQuestUI4 : public engine::Layer {
public:
    /// Shows that it is closed while the server doesn't list the map.
    static engine::Ref<AnimeQuestUI4> create(StageListScene& screen, AnimeStageStrip::Chosen chosen)
    {
        return engine::make<AnimeQuestUI4>(screen, std::move(chosen));
    }
    AnimeQuestUI4(StageListScene& screen, AnimeStageStrip::Chosen chosen)
        : screen_(screen), chosen_(std::move(chosen))
    {
    }

    /// The number on the fountain's sign; none for 0.
    void resetAnimeSPEventBudge(int frogs);

    void touchesBegan(const engine::Touches& touches) override;

protected:
    bool init() override;

private:
    struct Sign {
        engine::Sprite* sprite; // child
        const char* picture;
        engine::Callback tapped;
    };

    void addGround(const char* picture);
    void addBoard(const std::string& text);
    void addSigns();
    engine::Sprite* addSign(const char* picture, engine::Point offset, const engine::Callback& tapped);
    void readEvents(const MapInfo& map);
    void press(const Sign& sign);
    void mHelpButtonCallback();

    void mCreateCharacterTalkWindow();
    void showLine();
    void closeTalkWindow();
    void TalkCharacterCallback();

    StageListScene& screen_;
    const AnimeStageStrip::Chosen chosen_;
    MapTalk talk_;
    std::vector<Sign> signs_;
    bool isPressing_ = false;

    // children
    engine::Node* host_ = nullptr;
    engine::Node* strip_ = nullptr;
    engine::Node* fountainSign_ = nullptr;
    engine::Node* talkWindow_ = nullptr; // while it is open
    KemoLabelTTF* talkLabel_ = nullptr;  // on that
};
