// Script commands that show, change and check saved records.
#include <iostream>

#include "core/vl_string.h"
#include "driver.h"
#include "engine/data/value.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_module.h"
#include "rewards/got_rewards_effect.h"

namespace {

// Callers use the reference at once, so this relies on Fail not returning.
JsonEncryptData& NeedRecord(const std::string& key) {
    JsonEncryptData* record = DataManager::Instance().Find(key);
    if (!record) Fail("there is no record {}", key);
    return *record;
}

// A copy of `value` with the field at `path` replaced.
Value WithField(const Value& value, const std::string& path, const Value& field) {
    // Replaces from the inside out: for {"a": [1, 2]}, path "a.1" and field 5, the inner call
    // turns [1, 2] into [1, 5], and the outer one sets that as "a".
    const size_t dot = path.find('.');
    const std::string name = path.substr(0, dot);
    const Value changed = dot == path.npos ? field : WithField(FieldOf(value, name), path.substr(dot + 1), field);
    if (value.IsList()) {
        Value::List items = value.Items();
        // ShowOrChange has looked the path up with FieldOf before it comes here; this line doesn't
        // check the index itself.
        items[size_t(std::atoi(name.c_str()))] = changed;
        return items;
    }
    Value copy = value;
    copy.Set(name, changed);
    return copy;
}

// Text appears without quotes and anything else as JSON, which is also how scripts have to write
// the values they compare.
std::string Shown(const Value& value) {
    return value.IsText() ? value.Text() : PrintJson(value);
}

void ShowOrChange(Arguments& arguments) {
    RequireStarted();
    JsonEncryptData& record = NeedRecord(arguments.Word());
    if (arguments.IsEmpty()) {
        std::cout << PrintJson(ParseJson(record.Encode()), 2) << '\n';
        return;
    }
    const std::string field = arguments.Word(), text = arguments.Word();
    const Value saved = ParseJson(record.Encode());
    // The saved field decides the type: 12 stays text in a text field and is parsed as JSON
    // elsewhere. A missing field fails here, before the record is touched.
    const bool isText = FieldOf(saved, field).IsText();
    record.Decode(PrintJson(WithField(saved, field, isText ? Value(text) : ParseJson(text))));
    // The record itself decides what it takes from the JSON, so the field is read back and
    // compared. Save is reached only if the value has survived.
    if (Shown(FieldOf(ParseJson(record.Encode()), field)) != text) Fail("{} can't be set to {}", field, text);
    record.Save();
}

std::string WhyNotRecord(Arguments& arguments) {
    const Value record = ParseJson(NeedRecord(arguments.Word()).Encode());
    const std::string field = arguments.Word(), wanted = arguments.Word(), found = Shown(FieldOf(record, field));
    return found == wanted ? "" : fmt::format("{} is {}", field, found);
}

void Damage(Arguments& arguments) {
    // A write that is still under way could otherwise put the whole file back after the cut.
    SaveWriter().Finish();
    const std::string file = ProgramFolders().documents + "/db." + arguments.Word();
    const auto bytes = ReadFile(file);
    if (!bytes) Fail("there is no file {}", file);
    // Keeps the first half: 50 bytes of 101. Only the file changes here, not the record in memory.
    WriteFile(file, bytes->substr(0, bytes->size() / 2));
}

const DriveCommand record("record", "KEY [FIELD VALUE]", ShowOrChange);
const DriveCondition isRecord("record", "KEY FIELD VALUE", WhyNotRecord);
const DriveCommand damage("damage", "KEY", Damage);

const DriveCommand lives("lives", "CHANGE", [](Arguments& arguments) {
    const int change = int(arguments.Number());
    auto& user = User();
    // The sign picks the call and each gets an amount that isn't negative: -2 becomes
    // DelEnergy(2), and 0 goes to AddEnergy.
    if (!(change < 0 ? user.DelEnergy(-change) : user.AddEnergy(change, true)))
        Fail("the count is {}", user.GetEnergy());
});
const DriveCondition hasLives("lives", "COUNT", [](Arguments& arguments) -> std::string {
    const int count = User().GetEnergy();
    return count == int(arguments.Number()) ? "" : fmt::format("the count is {}", count);
});
const DriveCommand item("item", "ID COUNT", [](Arguments& arguments) {
    // Read in a statement of its own, because C++ doesn't fix the order in which the arguments of
    // a call are evaluated, and ID comes before COUNT.
    const int id = int(arguments.Number());
    Inventory().Add(PropID(id), int(arguments.Number()), true);
});
const DriveCommand reward("reward", "ID COUNT...", [](Arguments& arguments) {
    // Checked before the loop, so that a failure here leaves the inventory as it was.
    if (!GotRewardsEffect::Instance) Fail("rewards are only shown at home and in a level");
    int gold = 0;
    RewardList others;
    while (!arguments.IsEmpty()) {
        const int id = int(arguments.Number()), count = int(arguments.Number());
        // The inventory gets the items here; `gold` and `others` are only gathered for the effect
        // at the end.
        Inventory().Add(PropID(id), count);
        if (PropID(id) == PropID::Gold) {
            gold = count;
        } else {
            others.push_back({PropID(id), count});
        }
    }
    GotRewardsEffect::Instance->MainShowRewards(gold, others);
});
const DriveCondition hasItem("item", "ID COUNT", [](Arguments& arguments) -> std::string {
    const int count = Inventory().GetPropNum(PropID(int(arguments.Number())));
    return count == int(arguments.Number()) ? "" : fmt::format("the count is {}", count);
});

}  // namespace

// Follows the path one part at a time, by index in a list and by name elsewhere. A null field
// counts as missing, and the message names the path from that part on: if "a.b.c" has no b, it
// says "b.c".
Value FieldOf(const Value& value, const std::string& path) {
    const size_t dot = path.find('.');
    const std::string name = path.substr(0, dot);
    const auto index = size_t(std::atoi(name.c_str()));
    if (value.IsText()) {
        // Text can hold a list of numbers too: if IntList reads 3, 5 and 8 from it, index 1 gives
        // 5.
        const std::vector<int> numbers = VLString::IntList(value.Text());
        if (index < numbers.size()) return numbers[index];
    }
    const Value& field = value.IsList() ? value[index] : value[name];
    if (field.IsNull()) Fail("there is no field {}", path);
    return dot == path.npos ? field : FieldOf(field, path.substr(dot + 1));
}
