// Base class of saved records: one object per encrypted JSON file. Code that changes a record saves it immediately.
//     struct GoldPassFields { bool IsDid = false; ... };        names and order as in the file
//     class GoldPassModule : public SavedFields<GoldPassFields> { std::string GetKey() const override; ... };
// The record's .cpp includes saved_fields.h and registers it (data_manager.h).
#pragma once
#include <string>
#include <string_view>

#include "engine/base/object.h"
#include "engine/data/value.h"

class JsonEncryptData : public Object {
public:
    virtual std::string GetKey() const = 0;
    // True when no copy could be read and the record has its defaults.
    virtual bool Load();
    void Save() const;  // takes a snapshot; the file is written in the background
    virtual void InitDefaultData() {}
    virtual void OnANewDay() {}  // local midnight has passed
    bool HasArchive() const;     // any copy, readable or not

    std::string Encode() const;  // the record's JSON
    // Fields that are missing from the JSON, or have the wrong type, keep their values.
    enum class Decoded { Whole, Partly, Unreadable };
    Decoded Decode(std::string_view json, std::string* problem = nullptr);

    // Not called by the game. Load only the main file or only its backup, and make no backup. True if it could be read.
    bool LoadArchiveNew();
    bool LoadBackupNew();

protected:
    template <class T>
    void Store(T& field, std::type_identity_t<T> value) {
        field = std::move(value);
        Save();
    }
    // Clamps the loaded fields once, so that no other code has to check them.
    virtual void Validate() {}
    virtual void DropExtremes() {}  // limits numbers that could overflow; runs before Validate
    virtual Value Write() const = 0;
    virtual std::string Read(const Value& from) = 0;                                    // result as ReadRecord
    virtual std::string_view DecodeErrorPrefix() const { return "json.decode error"; }  // for the log

private:
    bool LoadCopies(size_t first, size_t last, bool makeBackup);
};

template <class Fields>
class SavedFields : public JsonEncryptData, public Fields {
protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
    void DropExtremes() override;
};
