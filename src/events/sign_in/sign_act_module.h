// The rewards of the seven sign-in days. One of each day is drawn when a new row of days begins, and kept till its end.
#pragma once
#include <array>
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
    RewardList FixedBonus;
    RewardList RandomBonus;  // one of them is drawn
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

    // Of day 1 to 7, the drawn one last.
    std::vector<Prop> GetSignAwardList(int day);
    bool RefreshSignAward();  // draws anew when a day was missed or the row is done. Whether it did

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
// Signs the player in for today and grants the day's rewards. False when that was done already, and as long as no
// time server has answered.
bool SignInDaily();
