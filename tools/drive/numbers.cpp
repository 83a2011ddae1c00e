// The numbers that scripts take from the game, so that they stay true when a price, a reward or the last level changes.
#include "core/vl_string.h"
#include "driver.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"

namespace {

Value Step(const Value& from, const std::string& name) {
    const size_t index = size_t(std::atoi(name.c_str()));
    if (from.IsList()) return from[index];
    if (!from.IsText()) return from[name];
    const std::vector<int> list = VLString::IntList(from.Text());
    return index < list.size() ? Value(list[index]) : Value();
}

// "12", "last", "item.1", "balls.45" or the way to a number of a table: "Shop.201.Coins"
int64_t NumberOf(const std::string& term) {
    if (const auto number = VLString::ParseInteger(term)) return *number;
    if (term == "last") return LevelConfMgr::GetMaxLevel();
    std::vector<std::string> names;
    for (size_t at = 0; at <= term.size(); at += names.back().size() + 1) {
        names.push_back(term.substr(at, term.find('.', at) - at));
    }
    if (names.size() == 2 && names[0] == "item") return Inventory().GetPropNum(PropID(std::atoi(names[1].c_str())));
    if (names.size() == 2 && names[0] == "balls") {
        if (const auto level = LevelConfMgr::LoadFile(std::atoi(names[1].c_str())))
            return int64_t(level->BallList.size());
    }
    Value value = ParseJson(ReadAsset("Config/" + names[0] + ".json").value_or(""));
    for (size_t i = 1; i < names.size(); i++) value = Step(value, names[i]);
    if (!value.IsInteger()) Fail("there is no number {}", term);
    return value.Integer();
}

}  // namespace

std::string FillInNumbers(std::string line) {
    for (size_t start = 0; (start = line.find('{', start)) != line.npos; start++) {
        if (start + 1 == line.size() || !std::isalnum(line[start + 1])) continue;  // JSON
        const size_t end = line.find('}', start);
        if (end == line.npos) Fail("unterminated {{");
        int64_t sum = 0;
        for (size_t at = start + 1, next; at < end; at = next) {
            const char sign = line[at];
            if (sign == '+' || sign == '-') at++;
            next = std::min(line.find_first_of("+-", at), end);
            const int64_t number = NumberOf(line.substr(at, next - at));
            sum += sign == '-' ? -number : number;
        }
        line.replace(start, end + 1 - start, std::to_string(sum));
    }
    return line;
}
