// Owns every saved record for the length of a run: DataManager::Get<UserModule>().Level.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "core/singleton.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/runtime_data.h"

enum class RecordOwner { Player, App };

class DataManager : public Singleton<DataManager> {
public:
    DataManager();

    template <class Record>
    static Record& Get() {
        return static_cast<Record&>(*Instance()._records[Place<Record>]);
    }
    static RuntimeData& Runtime() { return Instance()._runtimeData; }
    JsonEncryptData* Find(std::string_view key) const;

    // Reads all records or, on a first open, gives them their defaults.
    void Init();
    void Save();  // the player's records, not those of the program
    static bool IsSlowStartUser();

private:
    template <class Record>
    friend struct RegisterRecord;
    struct Maker {
        std::unique_ptr<JsonEncryptData> (*make)();
        RecordOwner owner;
        int order;
    };
    template <class Record>
    static inline size_t Place = 0;
    static std::vector<Maker>& Makers();

    void InitFirstOpen();
    void OnANewDay();

    std::vector<std::unique_ptr<JsonEncryptData>> _records;
    std::vector<JsonEncryptData*> _ordered;  // as they are loaded and saved
    size_t _playerRecords = 0;               // the first of them
    RuntimeData _runtimeData;
};

// In the record's .cpp: const RegisterRecord<RaceModule> Registered(RecordOwner::Player, 13);
// The player's records load first, each owner's by `order`.
template <class Record>
struct RegisterRecord {
    RegisterRecord(RecordOwner owner, int order) {
        DataManager::Place<Record> = DataManager::Makers().size();
        DataManager::Makers().push_back(
            {[]() -> std::unique_ptr<JsonEncryptData> { return std::make_unique<Record>(); }, owner, order});
    }
};
