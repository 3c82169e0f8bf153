#pragma once

#include "game/ui/dialog/ModalLayer.h"

#include <string>
#include <vector>

/// Asks something over a quest's map, and closes with the answer:
///
///     Ref<QuestStageDialog> dialog = QuestStageDialog::createDialog("行き先", {"もり", "うみ"});
///     dialog->mSetTarget(bind(this, &Map::didChoose));   // void didChoose(QuestStageDialog* dialog)
///     dialog->mShowDialog(this);
class QuestDialog : public ModalLayer {
public:
    /// Its z, and the tag of its menu. Layers below it with this tag stay touchable.
    static constexpr int kPlace = 5000;
    static constexpr int kNone = -1;

    void mSetTarget(const engine::Callback& answered) { answered_ = answered; }
    void mShowDialog(engine::Node* parent);
    int result() const { return result_; }

    /// Answers as the button does that changes nothing.
    bool backKey() override;

protected:
    explicit QuestDialog(int resultOfBackKey);
    /// Only the first answer counts.
    void answer(int result);

private:
    engine::Callback answered_;
    int resultOfBackKey_;
    int result_ = kNone;
    bool isAnswered_ = false;
};

/// Shall the quest begin?
class QuestStartDialog : public QuestDialog {
public:
    static constexpr int kNo = 0;
    static constexpr int kYes = 1;

    static engine::Ref<QuestStartDialog> createDialog() { return engine::make<QuestStartDialog>(); }
    QuestStartDialog() : QuestDialog(kNo) {}

protected:
    bool init() override;
};

/// Lets the player choose a line. The result is its number, or -1 when the dialog was only closed.
class QuestStageDialog : public QuestDialog {
public:
    static engine::Ref<QuestStageDialog> createDialog(const std::string& title,
                                                      const std::vector<std::string>& entries);
    QuestStageDialog() : QuestDialog(kNone) {}

private:
    void mSetDialog(const std::string& title, const std::vector<std::string>& entries);
};
