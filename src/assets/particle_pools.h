// Object pools for particle effects. An effect returns to its pool automatically when it ends.
//     if (const Ref<Node> hit = ParticlePools::Instance->GetParticleEffect("FX_Base_IceHit")) {
//         hit->SetParent(effects, Keep::Local);
//         hit->SetWorldPosition(position);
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
    static inline Ref<ParticlePools> Instance;  // survives scenes; a second instance destroys itself

    // Returns an inactive instance for the caller to position and activate. Null for an unknown key.
    Ref<Node> GetParticleEffect(const std::string& key);
    void ReservePaticle(const std::string& key, int count);
    void Recycle(const std::string& key, Ref<Node> effect);  // returns it early
    void DestoryHalf();                                      // halves each pool, between scenes

    void OnCreate() override;

private:
    Ref<Node> NewParticle(const std::string& key);

    struct Pool {
        std::vector<Ref<Node>> effects;
        Placement placement;  // the template's, restored on recycling
    };
    Ref<Node> _parked;  // parent of the idle instances
    OrderedMap<std::string, Pool> _allPools;
};
