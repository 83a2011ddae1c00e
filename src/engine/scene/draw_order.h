// Who lies in front of whom: the painter goes through it from the back, the pointer from the front.
#pragma once
#include <vector>

#include "engine/scene/node.h"

// A node by itself, or a branch that is drawn as one thing: one with an order, a canvas, one that clips or fades.
struct DrawItem {
    Node* node = nullptr;
    bool branch = false;
    bool flat = false;         // below a canvas, where depth says nothing
    int layer = 0, order = 0;  // the larger number lies in front
    float depth = 0;           // then the smaller one
    int place = 0;             // then who comes later in the tree
};

// Append the active parts, back to front, sorted. `items` is a stack: take a part's copy, list its own parts above,
// shrink it again.
void ListWorld(std::vector<DrawItem>& items);                           // the scene and what survives it
void ListBranch(const DrawItem& branch, std::vector<DrawItem>& items);  // without `branch` itself where it clips

// In front of the whole scene, wherever in the tree the node stands and whatever hides or cuts its parents; the latest
// one foremost. Until it is put back, or gone.
void BringToFront(Ref<Node> node);
void PutBack(Ref<Node> node);
