// Rectangle packer for one page of a texture atlas.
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
    static constexpr int Padding = 4;  // between pictures
    DynamicAtlasPage(int width, int height) : _width(width), _height(height) { ResetPage(); }

    // Reserves an area. Null if it doesn't fit.
    std::optional<IntegerRectangle> InsertArea(int width, int height);
    // The area is reused only for the same size, until the page is empty and resets.
    void RemoveArea(const IntegerRectangle& area);
    void ResetPage();
    bool IsEmpty() const { return _used == 0; }
    // Maximal rectangles, so they overlap each other.
    const std::vector<IntegerRectangle>& FreeAreas() const { return _freeAreas; }

private:
    std::optional<IntegerRectangle> GetRecycleRect(int width, int height);
    int GetFreeAreaIndex(int width, int height) const;
    void GenerateNewFreeAreas(const IntegerRectangle& taken);

    const int _width, _height;
    int _used = 0;
    std::vector<IntegerRectangle> _freeAreas, _recycleAreas;
};
