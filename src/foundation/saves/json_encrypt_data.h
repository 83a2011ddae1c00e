// A saved record: one object, one encrypted file. Whoever changes it saves it at once.
//     struct GoldPassFields { bool IsDid = false; ... };        the file's names, in the file's order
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
    void Save() const;  // takes the record as it is now; the file follows in the background
    virtual void InitDefaultData() {}
    virtual void OnANewDay() {}  // local midnight has passed
    bool HasArchive() const;     // any copy, readable or not

    std::string Encode() const;  // the record's JSON
    // Fields that the text lacks, or has with another type, keep what they hold.
    enum class Decoded { Whole, Partly, Unreadable };
    Decoded Decode(std::string_view json, std::string* problem = nullptr);

protected:
    template <class T>
    void Store(T& field, std::type_identity_t<T> value) {
        field = std::move(value);
        Save();
    }
    // Brings what was loaded into range, once, so that no other code has to doubt a field.
    virtual void Validate() {}
    virtual void DropExtremes() {}  // before Validate, whatever the fields mean
    virtual Value Write() const = 0;
    virtual std::string Read(const Value& from) = 0;                                    // as ReadRecord
    virtual std::string_view DecodeErrorPrefix() const { return "json.decode error"; }  // for an unreadable file

private:
    bool LoadCopies(const std::string& key);
};

template <class Fields>
class SavedFields : public JsonEncryptData, public Fields {
protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
    void DropExtremes() override;
};
