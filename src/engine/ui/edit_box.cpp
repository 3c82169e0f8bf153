#include "engine/ui/edit_box.h"

#include "engine/action/actions.h"
#include "engine/text/fonts.h"
#include "engine/text/utf8.h"
#include "engine/ui/reach.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float kPadding = 6;
constexpr float kCursorWidth = 1;
constexpr float kBlinkSeconds = 0.5f;

bool beginsCharacter(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

int lengthOf(const std::string& text)
{
    return static_cast<int>(std::ranges::count_if(text, beginsCharacter));
}

std::string firstCharacters(const std::string& text, int count)
{
    for (size_t i = 0; i < text.size(); ++i) {
        if (beginsCharacter(text[i]) && count-- == 0) return text.substr(0, i);
    }
    return text;
}

size_t characterBefore(const std::string& text, size_t place)
{
    while (place > 0 && !beginsCharacter(text[--place])) {
    }
    return place;
}

size_t characterAfter(const std::string& text, size_t place)
{
    while (place < text.size() && ++place < text.size() && !beginsCharacter(text[place])) {
    }
    return place;
}

/// "７Ａ" as "7A".
std::string withoutWideSigns(std::string text)
{
    for (size_t i = 0; i < text.size(); ++i) {
        const char32_t sign = charactersOf(text.substr(i, 3)).front();
        if (sign >= U'！' && sign <= U'～') text.replace(i, 3, 1, static_cast<char>(sign - U'！' + '!'));
    }
    return text;
}

} // namespace

Ref<EditBox> EditBox::create(Size size, const Ref<Node>& ground, const std::string& font, float fontSize)
{
    Ref<EditBox> box = make<EditBox>(font, fontSize);
    if (ground) {
        ground->setAnchor(0, 0);
        ground->setPosition(0, 0);
        box->ground_ = ground;
        box->addChild(ground, -1);
    }
    box->setContentSize(size);
    return box;
}

EditBox::EditBox(const std::string& font, float fontSize)
    : window_(Node::create()), label_(Label::create({}, font, fontSize)),
      cursor_(ColorLayer::create(textColour_, 255, {kCursorWidth, fontSize}))
{
}

bool EditBox::init()
{
    setCornerPlaced(false);
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    window_->setClips(true);
    label_->setAnchor(0, 0.5f);
    cursor_->setVisible(false);
    addChild(window_);
    window_->addChild(label_);
    window_->addChild(cursor_);
    return Layer::init();
}

void EditBox::setContentSize(Size size)
{
    Layer::setContentSize(size);
    if (ground_) ground_->setContentSize(size);
    if (!window_) return; // the base class sets its size first
    window_->setPosition(kPadding, 0);
    window_->setContentSize({std::max(0.0f, size.width - 2 * kPadding), size.height});
    show();
}

void EditBox::show()
{
    const auto shown = [this](const std::string& text) {
        return hints_.password ? std::string(static_cast<size_t>(lengthOf(text)), '*') : text;
    };
    const std::string before = shown(text_.substr(0, place_) + unfinished_);
    const std::string whole = before + shown(text_.substr(place_));
    label_->setText(whole.empty() ? placeholder_ : whole);
    label_->setFillColour(whole.empty() ? placeholderColour_ : textColour_);

    // While the player types, the cursor is seen; else the beginning of the text.
    const Size room = window_->contentSize();
    const float width = Fonts::measure(before, label_->font(), label_->fontSize()).width;
    const float left = isEditing() ? std::min(0.0f, room.width - width - kCursorWidth) : 0;
    label_->setPosition(left, room.height / 2);
    cursor_->setPosition(left + width, (room.height - cursor_->contentSize().height) / 2);
}

void EditBox::setText(const std::string& text)
{
    text_ = maxLength_ > 0 ? firstCharacters(text, maxLength_) : text;
    moveCursor(text_.size());
}

void EditBox::setPlaceholder(const std::string& text, Colour colour)
{
    placeholder_ = text;
    placeholderColour_ = colour;
    show();
}

void EditBox::setTextColour(Colour colour)
{
    textColour_ = colour;
    cursor_->setColour(colour);
    show();
}

void EditBox::setMaxLength(int characters)
{
    maxLength_ = characters;
    setText(text_);
}

void EditBox::setPassword(bool password)
{
    hints_.password = password;
    show();
}

void EditBox::setKeyboard(Keyboard keyboard, ReturnKey returnKey)
{
    hints_.keyboard = keyboard;
    hints_.returnKey = returnKey;
}

void EditBox::setEnabled(bool enabled)
{
    enabled_ = enabled;
    if (!enabled) endEditing();
}

void EditBox::beginEditing()
{
    if (!enabled_ || !isOnStage() || isEditing()) return;
    TextInput::get().begin(*this);
    if (!isEditing()) return; // who heard of another box's end has taken this one away
    cursor_->run(forever(sequence({engine::show(), delay(kBlinkSeconds), hide(), delay(kBlinkSeconds)})));
    show();
    began_(this);
}

bool EditBox::touchBegan(Touch* touch)
{
    return enabled_ && isUnder(*this, touch->location()) && isReachable(*this, touch->location());
}

void EditBox::touchEnded(Touch* touch)
{
    if (isUnder(*this, touch->location())) beginEditing();
}

TextField EditBox::field() const
{
    const Point corner = toWorld({});
    const Point opposite = toWorld({contentSize().width, contentSize().height});
    TextField field = hints_;
    field.place = Rect(corner, {}).joined(Rect(opposite, {}));
    return field;
}

void EditBox::typed(std::string_view text)
{
    unfinished_.clear();
    std::string fresh;
    std::ranges::copy_if(text, std::back_inserter(fresh),
                         [](char c) { return static_cast<unsigned char>(c) >= ' '; });
    if (maxLength_ > 0) fresh = firstCharacters(fresh, std::max(0, maxLength_ - lengthOf(text_)));
    if (hints_.password || hints_.keyboard != Keyboard::Text) fresh = withoutWideSigns(fresh);
    replace(place_, place_, fresh);
}

void EditBox::composed(std::string_view unfinished)
{
    unfinished_ = unfinished;
    show();
}

void EditBox::pressed(EditKey key)
{
    switch (key) {
    case EditKey::Backspace: replace(characterBefore(text_, place_), place_, {}); break;
    case EditKey::Delete: replace(place_, characterAfter(text_, place_), {}); break;
    case EditKey::Left: moveCursor(characterBefore(text_, place_)); break;
    case EditKey::Right: moveCursor(characterAfter(text_, place_)); break;
    case EditKey::Home: moveCursor(0); break;
    case EditKey::End: moveCursor(text_.size()); break;
    }
}

void EditBox::replace(size_t first, size_t end, const std::string& fresh)
{
    text_.replace(first, end - first, fresh);
    moveCursor(first + fresh.size());
}

void EditBox::moveCursor(size_t place)
{
    place_ = place;
    show();
}

void EditBox::editingEnded()
{
    typed(std::exchange(unfinished_, {})); // what stood in the box counts, as with a phone's keyboard
    cursor_->stopActions();
    cursor_->setVisible(false);
    show();
    ended_(this);
}

void EditBox::stageLeft()
{
    endEditing();
    Layer::stageLeft();
}

} // namespace engine
