#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "board/views/game_res_mgr.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/time/clocks.h"
#include "support/asset_test.h"
#include "support/baked_assets.h"
#include "support/expect_log.h"

namespace {

class Effects : public SceneTest {
protected:
    const BakedAssets baked;
    Ref<ParticlePools> pools = Node::Make("pools", World::Resident())->Add<ParticlePools>();
    Ref<Node> Play(const std::string& key) {
        const Ref<Node> effect = pools->GetParticleEffect(key);
        effect->SetParent(scene, Keep::Local);
        effect->SetOn(true);
        return effect;
    }
    int Waiting() const { return pools->node->Find("ParticlePools")->ChildCount(); }
};

TEST_F(Effects, ReturnToTheirPoolAndAreReused) {
    std::string ended;
    const Ref<Node> hit = pools->GetParticleEffect("FX_Base_IceHit");
    EXPECT_FALSE(hit->IsActive());
    hit->SetParent(scene, Keep::Local);
    hit->SetPosition({100, 200});
    hit->SetRotation(90);
    hit->SetOn(true);
    hit->Get<ParticleLife>()->OnParitcleStopped.Add([&] { ended += hit->IsActive() ? "too soon" : "back "; });
    RunFrames(40);
    EXPECT_EQ(ended, "back ");
    EXPECT_EQ(Play("FX_Base_IceHit"), hit);
    EXPECT_EQ(hit->At(), Point());
    EXPECT_EQ(hit->Rotation(), 0);
    RunFrames(40);
    EXPECT_EQ(ended, "back ");  // listeners are one-shot
    pools->Recycle("FX_Base_IceHit", hit);
    EXPECT_TRUE(Logged("Same Object!!"));

    EXPECT_FALSE(pools->GetParticleEffect("Ball"));
    EXPECT_TRUE(Logged("InstantiateGamePrefab Error key->Ball"));
}

TEST_F(Effects, ThreeHundredAtOnceNeedNoMoreTheNextTime) {
    for (int round = 0; round < 3; round++) {
        for (int i = 0; i < 300; i++) Play("BallEffect1");
        EXPECT_EQ(Waiting(), 0);
        RunFrames(40);
        EXPECT_EQ(Waiting(), 300);
    }
}

TEST_F(Effects, AreThinnedOutBetweenScenes) {
    for (const auto& [before, after] : {std::pair{1, 0}, {2, 1}, {3, 1}, {4, 2}}) {
        pools->ReservePaticle("BallEffect2", before - Waiting());
        pools->DestoryHalf();
        EXPECT_EQ(Waiting(), after);
    }
}

TEST_F(Effects, EveryBallKindsEffectEnds) {
    int kinds = 0;
    for (int kind = 0; kind <= int(BubbleType::ButtonBall); kind++) {
        const Ref<Node> effect = GameResMgr::GetBubbleHideEffect(BubbleType(kind), EColorType::Green);
        if (!effect) continue;
        kinds++;
        effect->SetParent(scene, Keep::Local);
        effect->SetOn(true);
    }
    EXPECT_EQ(kinds, 28);
    RunFrames(60);
    EXPECT_EQ(scene->ChildCount(), 0) << scene->FirstChild()->Name() << " never ends";
    EXPECT_FALSE(GameResMgr::GetBubbleHideEffect(BubbleType::Rezoru, EColorType::None));

    const Ref<GameResMgr> level = Template::Find("Scene/Game")->Root().Get<GameResMgr>();
    EXPECT_TRUE(level->GetBallBurstSprite(EColorType::Green).Key().starts_with("board/fragment-green"));
    EXPECT_FALSE(level->GetBallBurstSprite(EColorType::None));
}

TEST_F(Effects, DestroyWhatWasMadeForThem) {
    struct Case {
        Ref<ParticleAction> (*add)(Node&);
        bool effectLives, parentLives, parentOn;
    };
    const Case cases[] = {
        {[](Node& node) -> Ref<ParticleAction> { return node.Add<ParticleAction>(); }, true, true, true},
        {[](Node& node) -> Ref<ParticleAction> { return node.Add<ParticleAutoDestroy>(); }, false, true, true},
        {[](Node& node) -> Ref<ParticleAction> { return node.Add<ParticleDestroyParent>(); }, false, false, false},
        {[](Node& node) -> Ref<ParticleAction> { return node.Add<ParticleSetParentFalse>(); }, true, true, false}};
    for (const Case& c : cases) {
        const Ref<Node> parent = Node::Make("parent", scene), effect = Assets::Make("FX_Base_IceHit", parent);
        int told = 0;
        c.add(*effect)->OnStopped.Add([&] { told++; });
        RunFrames(40);
        EXPECT_EQ(told, 1);
        EXPECT_EQ(bool(effect), c.effectLives);
        EXPECT_EQ(bool(parent), c.parentLives);
        EXPECT_EQ(parent && parent->IsOn(), c.parentOn);
    }
}

TEST_F(Effects, AWatcherNotifiesWhenAChildsEffectEnds) {
    const Ref<Node> burst = Node::Make("burst", scene), ring = Assets::Make("FX_Base_IceHit", burst);
    ring->SetName("Ring");
    std::string heard;
    ring->Add<ParticleSystemCtrl>()->EndEffectEvent.Add([&] { heard += ring->IsOn() ? "on " : "off "; });
    const Ref<WipeAnimationStop> watcher = burst->Add<WipeAnimationStop>();
    watcher->fields.particlePath = "Ring";
    watcher->EndEffectEvent.Add([&] { heard += "end "; });
    watcher->SetRecycleAction([&] { heard += "recycle "; });
    for (int run = 0; run < 2; run++) {
        ring->SetOn(true);
        RunFrames(40);
    }
    EXPECT_EQ(heard, "off recycle end off recycle ");
}

class ClipEnds : public AssetTest {
protected:
    ClipEnds() {
        WriteAsset("views/clips/ends/plain.json", R"({"length": 1})");
        WriteAsset("views/clips/ends/short.json", R"({"length": 0.5})");
        WriteAsset("views/clips/ends/early.json", R"({"length": 4, "events": [[0.5, "AnimationFinished"]]})");
        WriteAsset("views/ends/Box.json",
                   R"({"Clips": {"names": ["ends/plain", "ends/short", "ends/early"]}, "AnimationController": {}})");
        box = Assets::Make("ends/Box", scene);
        controller = box->Get<AnimationController>();
    }
    int FramesUntil(const std::string& trace) {  // of a quarter of a second each
        GameTime().scale = 5;
        int frames = 0;
        while (ended != trace && frames < 20) RunFrames(1), frames++;
        return frames;
    }
    Ref<Node> box;
    Ref<AnimationController> controller;
    std::string ended;
};

TEST_F(ClipEnds, CallBackAFrameLater) {
    controller->Play("ends/plain", [this] { ended += "plain "; });
    EXPECT_EQ(FramesUntil("plain "), 5);
    controller->Play("ends/short", [this] { ended += "short "; });
    EXPECT_EQ(FramesUntil("plain short "), 3);
    controller->Play("ends/short", [this] { ended += "never "; });
    RunFrames(2);
    controller->Play("ends/plain", [this] { ended += "again "; });
    EXPECT_EQ(FramesUntil("plain short again "), 5);
    controller->Play("ends/plain", [this] { ended += "late"; });
    box->Get<Clips>()->Stop();
    EXPECT_EQ(FramesUntil("plain short again late"), 6);

    box->Get<Clips>()->fields.play = "ends/short";
    controller->Play([this] { ended = "default"; });
    EXPECT_EQ(FramesUntil("default"), 3);

    controller->Play("ends/early", [this] { ended = "early"; });
    EXPECT_EQ(FramesUntil("early"), 3);

    controller->Play("ends/none", {});
    EXPECT_TRUE(Logged("PlayAndEvent ends/none but not Clip!"));
}

}  // namespace
