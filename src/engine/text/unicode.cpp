#include "engine/text/unicode.h"

#include <hb.h>

std::string_view GeneralCategory(char32_t character) {
    // In the order of hb_unicode_general_category_t.
    constexpr std::string_view Names = "CcCfCnCoCsLlLmLoLtLuMcMeMnNdNlNoPcPdPePfPiPoPsScSkSmSoZlZpZs";
    return Names.substr(2 * size_t(hb_unicode_general_category(hb_unicode_funcs_get_default(), character)), 2);
}

bool IsWhiteSpace(char32_t character) {
    return (character >= '\t' && character <= '\r') || character == 0x85 || GeneralCategory(character)[0] == 'Z';
}
