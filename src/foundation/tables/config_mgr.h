// All tables and the level being played. A table is read when somebody first asks for it, and kept:
//     const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(IAPProductID::GoldPass);
#pragma once
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "foundation/tables/config_base.h"

enum class GameType;
enum class HardType;
struct LevelConf;

class ConfigMgr : public Singleton<ConfigMgr> {
public:
    template <class Table>
    static const Table& Get() {
        std::shared_ptr<ConfigBase>& table = Instance().Slot<Table>();
        if (table) return static_cast<const Table&>(*table);
        const auto made = std::make_shared<Table>();
        table = made;
        made->LoadFile();
        return *made;
    }

    // Loading all tables anew, at once or in the background. Rows that somebody kept from before are invalid
    // afterwards.
    template <class... Tables>
    static void ListTables() {
        Listed = {[](ConfigMgr& manager) -> TableSlot {
            return {&manager.Slot<Tables>(), std::make_shared<Tables>()};
        }...};
    }
    void Init();
    void InitAsync();                                            // dispatches ConfigInitCompleted
    ConfigBase* GetConfigModule(const std::string& name) const;  // of those that InitAsync made

    // The current level. When there is none yet, the player's own one at home and before a level, else the first. None
    // when its file can't be read.
    std::shared_ptr<const ::LevelConf> LevelConf();
    // Reads the level about to be played, for half of the players from the second set. False: it can't be played.
    bool LoadLevelReadyGame(int level);
    void LoadLevelConf(int level);  // keeps a current level of this number
    void LoadCurLevelConf();        // the player's own; beyond the last one the current level stays
    void CheckAndLoadConf();        // the same, silent when it is there already
    void ClearLevelConf();
    HardType GetLevelHard();
    std::optional<GameType> GetConfGameType();  // null without a level

    static std::string GetTargetImageName(GameType mode);  // a picture of what a level is about
    static int GetAdditionalValue(HardType hardType);      // gold that a won level pays
    static int GetBuyPowerCost(int index);                 // gold that filling a skill costs, by times bought
    static std::string GetISO();                           // the code of the player's language in names of pictures

private:
    struct TableSlot {
        std::shared_ptr<ConfigBase>* place;
        std::shared_ptr<ConfigBase> table;  // new and empty
    };
    template <class Table>
    std::shared_ptr<ConfigBase>& Slot() {
        static const size_t place = TableCount++;
        if (_tables.size() <= place) _tables.resize(place + 1);
        return _tables[place];
    }
    void OnAllLoadingOk();
    bool Take(int level, bool secondSet);

    static inline size_t TableCount = 0;
    static inline std::vector<TableSlot (*)(ConfigMgr&)> Listed;
    std::deque<std::shared_ptr<ConfigBase>> _tables;  // growing moves none of them
    std::map<std::string, TableSlot> _configModules;
    std::shared_ptr<const ::LevelConf> _level;
    int _unreadable = 0;  // a level that can't be read isn't tried again and again
};
