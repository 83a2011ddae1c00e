// Effects that are used again: an effect comes back by itself when it has ended.
//     if (const Ref<Node> hit = ParticlePools::Instance->GetParticleEffect("FX_Base_IceHit")) {
//         hit->SetParent(effects, Keep::Local);
//         hit->SetWorldPosition(place);
//         hit->SetOn(true);
//         hit->Get<ParticleLife>()->OnParitcleStopped.Add({this, &BallCtrl::Removed});
//     }
#pragma once
#include <string>
#include <vector>

#include "assets/particle_life.h"
#include "engine/base/ordered_map.h"

class ParticlePools : public Component {
public:
    static inline Ref<ParticlePools> Instance;  // resident; a second one destroys itself

    // Inactive, until whoever asked has placed it and switches it on. None for an unknown key.
    Ref<Node> GetParticleEffect(const std::string& key);
    void ReservePaticle(const std::string& key, int count);
    void Recycle(const std::string& key, Ref<Node> effect);  // sooner than it would end
    void DestoryHalf();                                      // of each kind, between scenes

    void OnCreate() override;

private:
    Ref<Node> NewParticle(const std::string& key);

    struct Pool {
        std::vector<Ref<Node>> effects;
        Placement placement;  // as they come from their template
    };
    Ref<Node> _parked;  // the parent of those that wait
    OrderedMap<std::string, Pool> _allPools;
};
