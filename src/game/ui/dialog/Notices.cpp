// What code below the dialogs has to tell the player is shown by dialogs.

#include "game/core/screen/Notice.h"
#include "game/ui/dialog/KemoDialog.h"

namespace {

engine::Ref<KemoDialog> dialogFor(const Notice& notice)
{
    const auto& [message, buttons] = std::tie(notice.message, notice.buttons);
    if (notice.isQuestion)
        return notice.title.empty() ? KemoDialog::createDialog(message)
                                    : KemoDialog::createDialogWithTitle(message, notice.title);
    if (buttons.size() > 1) return KemoDialog::createDialog(message, buttons[0], buttons[1]);
    if (buttons.empty())
        return notice.hasFrame ? KemoDialog::createDialogOK(message)
                               : KemoDialog::createDialogOKWithoutFrame(message);
    return notice.hasFrame ? KemoDialog::createDialogOK(message, buttons[0])
                           : KemoDialog::createDialogOKWithoutFrame(message, buttons[0]);
}

void show(const Notice& notice, engine::Node* parent)
{
    const engine::Ref<KemoDialog> dialog = dialogFor(notice);
    if (notice.answered)
        dialog->mSetTarget([answered = notice.answered](KemoDialog* sender) { answered(sender->result()); });
    dialog->mShowDialog(parent);
}

[[maybe_unused]] const bool connected = (Notice::setPresenter(&show), true);

} // namespace
