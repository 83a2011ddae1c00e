// Start-up steps that make what lasts as long as the program.
#pragma once
#include "engine/scene/node.h"

namespace DontDestoryObject {

Ref<Node> InitRoot();  // the resident root "#DDO#", made at the first call
void InitScript();     // its components
void InitDataMananger();
void InitLanguages();

}  // namespace DontDestoryObject
