/*
 * Builds and edits chains as lists of cell indexes. The first cell of a drag sets _curLinkId, and
 * later cells join that chain until ClearCurList ends the drag. Chains left without cells are
 * removed.
 */
#include "devtools/editor/button_links.h"

#include <algorithm>

ButtonLinkConf* ButtonLinks::GetLinkListByIndex(int cell) {
    const auto found =
        std::ranges::find_if(chains, [&](auto& chain) { return std::ranges::count(chain.Indexs, cell); });
    return found == chains.end() ? nullptr : &*found;
}

void ButtonLinks::AddButtonLink(int cell) {
    const ButtonLinkConf* own = GetLinkListByIndex(cell);
    if (!_curLinkId && own) {
        _curLinkId = own->LinkId;
    } else if (!_curLinkId) {
        // Takes the lowest free id from 1 up, as 0 means no chain: with 1 and 3 in use, it is 2.
        int id = 1;
        while (std::ranges::count(chains, id, &ButtonLinkConf::LinkId)) id++;
        chains.push_back({id, {cell}});
        _curLinkId = id;
    } else if (!own) {
        std::ranges::find(chains, _curLinkId, &ButtonLinkConf::LinkId)->Indexs.push_back(cell);
    }
}

int ButtonLinks::GetLinkNextIndex(int cell) const {
    for (const ButtonLinkConf& chain : chains) {
        const auto found = std::ranges::find(chain.Indexs, cell);
        if (found != chain.Indexs.end()) return found + 1 == chain.Indexs.end() ? -1 : found[1];
    }
    return -1;
}

bool ButtonLinks::RemoveIndexInLinkDic(int cell) {
    ButtonLinkConf* chain = GetLinkListByIndex(cell);
    if (!chain) return false;
    // The current chain may be erased below, and AddButtonLink would then look up an id that no
    // longer exists.
    ClearCurList();
    std::erase(chain->Indexs, cell);
    std::erase_if(chains, [](const ButtonLinkConf& one) { return one.Indexs.empty(); });
    return true;
}

void ButtonLinks::ClearLink() {
    chains.clear();
    ClearCurList();
}

void ButtonLinks::MoveFrom(int cell, int by) {
    for (ButtonLinkConf& chain : chains) {
        // Drops the removed cells before shifting. With cell 22 and by -11, indexes 22 to 32 go
        // and 33 becomes 22.
        std::erase_if(chain.Indexs, [&](int index) { return index >= cell && index + by < cell; });
        for (int& index : chain.Indexs) index += index >= cell ? by : 0;
    }
    std::erase_if(chains, [](const ButtonLinkConf& one) { return one.Indexs.empty(); });
}
