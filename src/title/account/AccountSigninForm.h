#pragma once

#include "engine/scene/layer.h"
#include "engine/ui/edit_box.h"

#include <string>

/// Hears which button of the form was tapped.
class AccountSigninFormListener {
public:
    virtual ~AccountSigninFormListener() = default;
    virtual void onCancelButton() = 0;
    virtual void onSubmitButton() = 0;
    virtual void onSuccessButton() = 0;
};

/// Where a player enters the ID and password that another device has shown. It checks nothing itself.
class AccountSigninForm : public engine::ColorLayer {
public:
    /// The listener must outlive the form.
    static engine::Ref<AccountSigninForm> createEditBox(AccountSigninFormListener* listener);
    explicit AccountSigninForm(AccountSigninFormListener* listener) : listener_(listener) {}

    /// Empty once the form has become the message of its success.
    std::string getMailFormText() const { return textOf(kUserTag); }
    std::string getPassFormText() const { return textOf(kPasswordTag); }

    /// Takes the place of the last one; an empty text clears it.
    void showErrorMessage(const std::string& text);
    /// Nothing but this message and an OK button stays in the frame.
    void showSuccess(const std::string& text);

protected:
    bool init() override;

private:
    enum Tag { kUserTag = 1, kPasswordTag = 3, kErrorTag = 8 };

    void showConfirmDialog();
    void showNotice();
    void showField(const std::string& caption, float y, int tag);
    void showButtonSprite();
    std::string textOf(int tag) const;

    AccountSigninFormListener* listener_;
    engine::Ref<engine::Node> entry_; ///< all that goes with success
};
