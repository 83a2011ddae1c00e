// All tables and the level being played. A table is read when somebody first asks for it, and kept:
//     const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(IAPProductID::GoldPass);
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "foundation/config_base.h"

enum class GameType;
enum class HardType;
struct LevelConf;

class ConfigMgr : public Singleton<ConfigMgr> {
public:
    template <class Table>
    static const Table& Get() {
        static const size_t place = TableCount++;
        auto& tables = Instance()._tables;
        if (tables.size() <= place) tables.resize(place + 1);
        if (!tables[place]) {
            tables[place] = std::make_unique<Table>();
            tables[place]->LoadFile();
        }
        return static_cast<const Table&>(*tables[place]);
    }

    // The current level. When there is none yet, the player's own one at home and before a level, else the first. None
    // when its file can't be read.
    std::shared_ptr<const ::LevelConf> LevelConf();
    // Reads the level about to be played, for half of the players from the second set. False: it can't be played.
    bool LoadLevelReadyGame(int level);
    void LoadLevelConf(int level);  // keeps a current level of this number
    void LoadCurLevelConf();        // the player's own; beyond the last one the current level stays
    void ClearLevelConf();
    HardType GetLevelHard();

    static std::string GetTargetImageName(GameType mode);  // a picture of what a level is about
    static int GetAdditionalValue(HardType hardType);      // gold that a won level pays
    static int GetBuyPowerCost(int index);                 // gold that filling a skill costs, by times bought
    static std::string GetISO();                           // the code of the player's language in names of pictures

private:
    bool Take(int level, bool secondSet);

    static inline size_t TableCount = 0;
    std::vector<std::unique_ptr<ConfigBase>> _tables;
    std::shared_ptr<const ::LevelConf> _level;
    int _unreadable = 0;  // a level that can't be read isn't tried again and again
};
