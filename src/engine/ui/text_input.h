// Text input widget.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/control.h"

// Its child "Text" shows the text, "Placeholder" shows while it is empty. Editing begins with a tap and ends with the
// return key or a press elsewhere.
class TextInput final : public Control {
public:
    struct Fields {
        int max = 0;  // in characters; 0: unlimited
    } fields;
    Listeners<const std::string&> onChange;  // for typing and for SetWords
    Listeners<const std::string&> onEndEdit;
    // Input filter: returns the character to append to `text`, or 0 to reject it.
    Delegate<char32_t(const std::string& text, char32_t character)> onLetter;

    const std::string& Words() const { return _words; }
    void SetWords(const std::string& words);
    void EndEdit();

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

protected:
    void OnPressed() override;
    bool ShrinksOnPress() const override { return false; }

private:
    void Type(char32_t character);
    void ShowCaret();

    Part<Text> _text{this, "Text"};
    Part<Node> _placeholder{this, "Placeholder", Need::Optional};
    Ref<Node> _caret;
    std::string _words;
    bool _isEditing = false;
};
