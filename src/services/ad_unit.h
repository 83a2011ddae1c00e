// One unit of an advertisement network: loads an advertisement, keeps it until it is shown or too old, shows it.
#pragma once
#include "services/ad_network.h"

enum class AdUnitEvent { Loaded, LoadFailed, Opened, OpenFailed, Completed, Closed };

class AdUnit final : public Object {
public:
    using Report = Delegate<void(AdUnit* unit, AdUnitEvent event)>;
    AdUnit(AdNetwork& network, AdKind kind, std::string id, Report report)
        : _network(&network), _kind(kind), _id(std::move(id)), _report(std::move(report)) {}

    bool IsReady() const;
    bool IsLate() const;       // its load has taken too long to wait for it any more
    bool Load();               // answers whether there is a load now
    bool Show(bool isMute);    // false: there is nothing to show
    bool isExtraFill = false;  // only wanted while no other one is ready

private:
    void OnLoaded(bool isGood);
    void OnOpened() { _report(this, AdUnitEvent::Opened); }
    void OnFailed() { _report(this, AdUnitEvent::OpenFailed); }
    void OnRewarded();
    void OnClosed();
    void CompleteOnce();

    Ref<AdNetwork> _network;
    AdKind _kind;
    std::string _id;
    Report _report;
    enum class State { Empty, Loading, Loaded } _state{};
    double _since = 0;  // its load began, or it has been there
    bool _isRewarded = false, _isClosed = false;
};
