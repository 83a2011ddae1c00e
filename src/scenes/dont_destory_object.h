// Start-up steps that make what lasts as long as the program.
#pragma once

namespace DontDestoryObject {

void InitScript();  // the resident root "#DDO#" with its components
void InitDataMananger();
void InitLanguages();

}  // namespace DontDestoryObject
