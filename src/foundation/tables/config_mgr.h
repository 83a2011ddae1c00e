// Owns the configuration tables and the current level's data. A table is loaded on first use and cached:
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

    // Sets the tables that Init and InitAsync reload. Reloading invalidates all pointers to their rows.
    template <class... Tables>
    static void ListTables() {
        Listed = {[](ConfigMgr& manager) -> TableSlot {
            return {&manager.Slot<Tables>(), std::make_shared<Tables>()};
        }...};
    }
    void Init();
    ConfigBase* GetConfigModule(const std::string& name) const;  // only tables created by InitAsync

    // The current level, loaded on demand: the player's level at home or while a level is being prepared, else level 1.
    // Null if its file can't be read.
    std::shared_ptr<const ::LevelConf> LevelConf();
    // Loads the level about to be played, from the level set of the player's A/B group. False if it can't be read.
    bool LoadLevelReadyGame(int level);
    void LoadLevelConf(int level);  // does nothing if that level is already loaded
    void LoadCurLevelConf();        // the player's level; does nothing past the last level
    void CheckAndLoadConf();        // the same, without a log line if it is already loaded
    void ClearLevelConf();
    HardType GetLevelHard();
    std::optional<GameType> GetConfGameType();  // null without a level

    static int GetAdditionalValue(HardType hardType);  // gold reward for a win
    static int GetBuyPowerCost(int index);             // gold price of a skill refill, by times bought
    static std::string GetISO();                       // the language code used in picture names

    // Not called by the game
    void InitAsync();  // dispatches ConfigInitCompleted

private:
    struct TableSlot {
        std::shared_ptr<ConfigBase>* target;
        std::shared_ptr<ConfigBase> table;  // new and empty
    };
    template <class Table>
    std::shared_ptr<ConfigBase>& Slot() {
        static const size_t index = TableCount++;
        if (_tables.size() <= index) _tables.resize(index + 1);
        return _tables[index];
    }
    void OnAllLoadingOk();
    bool LoadLevelFile(int level, bool secondSet);

    static inline size_t TableCount = 0;
    static inline std::vector<TableSlot (*)(ConfigMgr&)> Listed;
    std::deque<std::shared_ptr<ConfigBase>> _tables;  // a deque keeps slot addresses stable
    std::map<std::string, TableSlot> _configModules;
    std::shared_ptr<const ::LevelConf> _level;
    int _unreadable = 0;  // the level that failed to load, so that it isn't retried
};
