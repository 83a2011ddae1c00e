// A temporary folder of baked pictures that replaces the game's.
#pragma once
#include <filesystem>
#include <string>

class TestPictures {
public:
    TestPictures();
    ~TestPictures();
    // Adds a picture of one colour, 0xrrggbb. `more` follows the size on its line in pictures.txt.
    void Add(const std::string& key, int width, int height, unsigned color, const std::string& more = "- 0 0");
    void Use();  // makes this the assets folder

private:
    std::filesystem::path _folder;
    std::string _list, _before;
};
