// The numbers that scripts take from the game, so that they stay true when a price, a reward or the last level changes.
#include "core/vl_string.h"
#include "driver.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"

namespace {

// "12", "last", "item.1", "balls.45" or the way to a number of a table: "Shop.201.Coins"
int64_t NumberOf(const std::string& term) {
    if (const auto number = VLString::ParseInteger(term)) return *number;
    if (term == "last") return LevelConfMgr::GetMaxLevel();
    const size_t dot = term.find('.');
    if (dot == term.npos) Fail("there is no number {}", term);
    const std::string table = term.substr(0, dot), field = term.substr(dot + 1);
    if (table == "item") return Inventory().GetPropNum(PropID(std::atoi(field.c_str())));
    if (table == "balls") {
        if (const auto level = LevelConfMgr::LoadFile(std::atoi(field.c_str()))) return int64_t(level->BallList.size());
    }
    const Value value = FieldOf(ParseJson(ReadAsset("Config/" + table + ".json").value_or("")), field);
    if (!value.IsInteger()) Fail("{} is not a number", term);
    return value.Integer();
}

}  // namespace

std::string FillInNumbers(std::string word) {
    for (size_t start = 0; (start = word.find('{', start)) != word.npos; start++) {
        if (start + 1 == word.size() || !std::isalnum(word[start + 1])) continue;  // JSON
        const size_t end = word.find('}', start);
        if (end == word.npos) Fail("unterminated {{");
        int64_t sum = 0;
        for (size_t at = start + 1, next; at < end; at = next) {
            const char sign = word[at];
            if (sign == '+' || sign == '-') at++;
            next = std::min(word.find_first_of("+-", at), end);
            const int64_t number = NumberOf(word.substr(at, next - at));
            sum += sign == '-' ? -number : number;
        }
        word.replace(start, end + 1 - start, std::to_string(sum));
    }
    return word;
}
