// Owns, loads and saves all saved records: User().Level.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "core/singleton.h"
#include "foundation/saves/json_encrypt_data.h"

enum class RecordOwner { Player, App };

class DataManager : public Singleton<DataManager> {
public:
    DataManager();

    template <class Record>
    static Record& Get() {
        return static_cast<Record&>(*Instance()._records[RecordIndex<Record>]);
    }
    JsonEncryptData* Find(std::string_view key) const;

    // Loads all records or, on a first launch, sets their defaults.
    void Init();
    void Save(RecordOwner owner = RecordOwner::Player);  // saves all records of that owner
    static bool IsSlowStartUser();

private:
    template <class Record>
    friend struct RegisterRecord;
    struct Factory {
        std::unique_ptr<JsonEncryptData> (*make)();
        RecordOwner owner;
        int order;
    };
    template <class Record>
    static inline size_t RecordIndex = 0;
    static std::vector<Factory>& Factories();

    void InitFirstOpen();
    void OnANewDay();

    std::vector<std::unique_ptr<JsonEncryptData>> _records;
    std::vector<JsonEncryptData*> _ordered;  // in load and save order
    size_t _playerRecords = 0;               // the player's records come first in _ordered
};

// In the record's .cpp: const RegisterRecord<RaceModule> RaceModuleRecord(RecordOwner::Player, 13);
// The player's records load before the app's; within each group, by ascending `order`.
template <class Record>
struct RegisterRecord {
    RegisterRecord(RecordOwner owner, int order) {
        DataManager::RecordIndex<Record> = DataManager::Factories().size();
        DataManager::Factories().push_back(
            {[]() -> std::unique_ptr<JsonEncryptData> { return std::make_unique<Record>(); }, owner, order});
    }
};
