// Daily sign-in rewards: config table and saved state. Each of the seven days has one random reward, drawn when a
// streak begins and kept until it ends.
#pragma once
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/tables/config_base.h"
#include "inventory/prop.h"

struct SignBaseConf {
    int Id = 0;
    std::string DayName;
    std::vector<int> FixedBonus;   // item, count, item, count; an odd last number is ignored
    std::vector<int> RandomBonus;  // the same; one pair is drawn
};

class SignAwardConf : public ConfigTable<int, SignBaseConf> {
public:
    std::string GetName() const override;
};

struct SignAward {
    Prop Award;
    int DayCount = 0;
};

class SignActModule : public JsonEncryptData {
public:
    std::string GetKey() const override;
    void Validate() override;
    void InitDefaultData() override { _awardProp.clear(); }

    // The rewards of day 1 to 7; the random one is last.
    std::vector<Prop> GetSignAwardList(int day);
    bool RefreshSignAward();  // redraws after a missed day or a full streak; returns whether it did

protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
    std::string_view DecodeErrorPrefix() const override { return "SignActModule.decode:"; }

private:
    void RandomSignAward();

    OrderedMap<int, SignAward> _awardProp;  // by day
};

inline constexpr int LastSignDay = 7;

bool HasSignedToday();
int64_t TimeToNextSign();  // in seconds; negative once it is due
// Signs the player in for today and grants the day's rewards. Returns false if they already signed in, or while the
// server time is unknown.
bool SignInDaily();

SignActModule& SignIn();
