// Draw order: rendered back to front, hit-tested front to back.
#pragma once
#include <vector>

#include "engine/scene/node.h"

// A single node, or a subtree that is sorted as one group: one with an `order`, a canvas, clipping or group opacity.
struct DrawItem {
    Node* node = nullptr;
    bool branch = false;
    bool flat = false;         // inside a canvas, where depth is ignored
    int layer = 0, order = 0;  // sort keys: larger is in front
    float depth = 0;           // then smaller is in front
    int place = 0;             // then later in the tree is in front
    float alpha = 1;           // of the branch as a whole
};

// Append the active items, sorted back to front. Use `items` as a stack: copy a branch's item, append its contents with
// ListBranch, process them, then shrink the vector again.
void ListWorld(std::vector<DrawItem>& items);                           // the scene and the resident root
void ListBranch(const DrawItem& branch, std::vector<DrawItem>& items);  // omits `branch` itself if it clips

// Draws the node in front of the whole scene, ignoring its ancestors' clipping, until PutBack or its destruction. It
// still fades with them. The node brought forward last is on top.
void BringToFront(Ref<Node> node);
void PutBack(Ref<Node> node);
