// A folder of baked pictures made by a test, in place of the game's.
#pragma once
#include <filesystem>
#include <string>

class TestPictures {
public:
    TestPictures();
    ~TestPictures();
    // A picture of one colour, 0xrrggbb. `more` is what its line in the list says behind the size.
    void Add(const std::string& key, int width, int height, unsigned color, const std::string& more = "- 0 0");
    void Use();  // from now on pictures come from here

private:
    std::filesystem::path _folder;
    std::string _list, _before;
};
