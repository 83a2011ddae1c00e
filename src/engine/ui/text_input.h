#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/control.h"

// A text that the player writes. Its child "Text" shows it, "Placeholder" while there is none. Writing begins with a
// press and ends with the return key or a press elsewhere.
class TextInput final : public Control {
public:
    struct Fields {
        int max = 0;  // letters; 0: as many as one likes
    } fields;
    Listeners<const std::string&> onChange;   // whoever changed it
    Listeners<const std::string&> onEndEdit;  // the player has written
    // What a typed letter becomes; 0 refuses it. It would come after the text as it is.
    Delegate<char32_t(const std::string& text, char32_t letter)> onLetter;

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
    void Type(char32_t letter);
    void ShowCaret();

    Part<Text> _text{this, "Text"};
    Part<Node> _placeholder{this, "Placeholder", Need::Optional};
    Ref<Node> _caret;
    std::string _words;
    bool _writes = false;
};
