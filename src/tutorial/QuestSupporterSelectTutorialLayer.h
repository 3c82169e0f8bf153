#pragma once

#include "game/core/records/SupporterInfo.h"
#include "game/ui/dialog/ModalLayer.h"

class QuestSelectScene;

/// Before the first quests the guide explains supporters. It looks like their list, but only one is there.
class QuestSupporterSelectTutorialLayer : public ModalLayer {
public:
    static void show(QuestSelectScene& host);
    /// Who comes along when the server names nobody.
    static SupporterInfo builtInGuest();

    explicit QuestSupporterSelectTutorialLayer(QuestSelectScene& host) : ModalLayer({}), host_(host) {}

private:
    void mShow();
    void mCreateRow(const SupporterInfo& guest, float y);
    void mShowMessage();
    void pointAtGuest();

    QuestSelectScene& host_; // parent
};
