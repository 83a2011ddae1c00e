// The back key goes to whoever asked for it last, until somebody has dealt with it.
#pragma once
#include <vector>

#include "core/singleton.h"
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class IKeyEscapeEvent {
public:
    virtual ~IKeyEscapeEvent() = default;
    virtual bool OnEscapeClick() = 0;  // true: dealt with
};

class EscapeMgr : public Singleton<EscapeMgr> {
public:
    // In front of all others; one that is there already keeps its place. Whoever leaves removes itself.
    void AddListener(IKeyEscapeEvent* listener);
    void RemoveListener(IKeyEscapeEvent* listener);
    bool HasListen(const IKeyEscapeEvent* listener) const;
    void DispatchClick();

private:
    std::vector<IKeyEscapeEvent*> _list;  // the newest first
};

// Watches the key. Resident.
class KeyCodeScript : public Component {
public:
    struct Fields {
        Ref<Node> testBigGo;
    } fields;
    void OnFrame() override;

    // Developer aids.
    void ChangeLanguage();         // to the next of the game's languages
    void OnCreateBigPropFinish();  // flies `testBigGo` to the lives bar

private:
    size_t _langIndex = 0;
};
