/*
 * Has the Java shell show a message; the signature must match the arguments' types and order.
 */
#include "framework/ui/CXToast.h"

#include "framework/core/java/ShellCall.h"

namespace gorvanApp::ui::CXToast {

void showMessage(const std::string& text, ANCHOR_POS anchor, SHOW_TIME time)
{
    callShell("CXToastManager", "showMessage", "(Ljava/lang/String;II)V", text, anchor, time);
}

} // namespace gorvanApp::ui::CXToast
