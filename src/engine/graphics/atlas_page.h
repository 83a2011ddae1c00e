// Where small pictures go on a page that they share.
#pragma once
#include <optional>
#include <string>
#include <vector>

struct IntegerRectangle {
    int x = 0, y = 0, width = 0, height = 0;
    int Right() const { return x + width; }
    int Top() const { return y + height; }
    std::string ToString() const;
    bool operator==(const IntegerRectangle&) const = default;
};

class DynamicAtlasPage {
public:
    static constexpr int Padding = 4;  // to the next picture
    DynamicAtlasPage(int width, int height) : _width(width), _height(height) { ResetPage(); }

    // The place for a picture; none when there is no room for it.
    std::optional<IntegerRectangle> InsertArea(int width, int height);
    // Only a picture of the same size takes it again, until the page is empty and begins anew.
    void RemoveArea(const IntegerRectangle& area);
    void ResetPage();
    bool IsEmpty() const { return _used == 0; }
    // They overlap each other: each is as large as it can be.
    const std::vector<IntegerRectangle>& FreeAreas() const { return _freeAreas; }

private:
    std::optional<IntegerRectangle> GetRecycleRect(int width, int height);
    int GetFreeAreaIndex(int width, int height) const;
    void GenerateNewFreeAreas(const IntegerRectangle& taken);

    const int _width, _height;
    int _used = 0;
    std::vector<IntegerRectangle> _freeAreas, _recycleAreas;
};
