// Start-up steps that create the objects which survive scene changes.
#pragma once
#include "engine/scene/node.h"

namespace DontDestoryObject {

Ref<Node> InitRoot();  // the persistent root node "#DDO#", created at the first call
void InitScript();     // adds the root's components
void InitDataMananger();
void InitLanguages();

}  // namespace DontDestoryObject
