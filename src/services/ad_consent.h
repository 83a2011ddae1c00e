// Whether advertisements may be chosen to suit the player. Where the law wants it he is asked before the first one.
#pragma once
#include <memory>

#include "engine/base/delegate.h"

enum class AdUMPConsentStatus { Unknow, Consent, NotConsent };

class AdConsent : public Object {
public:
    virtual bool IsSupported() const = 0;
    virtual void Prepare() = 0;              // finds out what is needed; the form follows. Again: once more
    virtual bool IsReadyForAds() const = 0;  // there is nothing left to ask
    virtual bool IsFormReady() const = 0;    // the player has to answer, and can
    virtual bool HasChoices() const = 0;     // he must be able to change his answer
    virtual AdUMPConsentStatus Answer() const = 0;
    // Calls back in a later frame, when he has answered or left it.
    virtual bool ShowForm(Action dismissed) = 0;

    Action OnReadyForAds, OnFormReady;
};

std::unique_ptr<AdConsent> MakeAdConsent();
