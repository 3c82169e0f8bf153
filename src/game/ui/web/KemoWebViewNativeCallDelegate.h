#pragma once

#include "framework/platform/GXWebViewDelegate.h"

#include <string>

/// What every page of the game may ask of it, by the links "webview://app_end", "webview://maintenance" and
/// "webview://title_back". Other words do nothing.
void runPageCommand(const std::string& command);

/// Base of a screen T whose pages understand these links. T may add commands of its own with `setNativeCall`.
template <class T>
class KemoWebViewNativeCallDelegate : public gorvanBase::GXWebViewNativeCallDelegate<T> {
protected:
    KemoWebViewNativeCallDelegate() { this->setNativeCall("webview", &T::webviewNativeCall); }

    bool webviewNativeCall(const std::string& command)
    {
        runPageCommand(command);
        return true;
    }
};
