// The language of everything the player reads. Labels that show a key follow by themselves.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"

enum class VLLanguageType;

namespace I18N {

void Init();  // the saved language; whoever starts the program calls it before the first text
void SetLanguage(VLLanguageType language);
Listeners<VLLanguageType>& OnLanguageChanged();
// With the values in place of {0}, {1}. The key itself where there is no such text.
std::string GetValue(const std::string& key, const std::vector<std::string>& values = {});

}  // namespace I18N
