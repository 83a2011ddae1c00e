/*
 * Writes one-colour WebP files and collects their lines for pictures.txt, then points the assets
 * folder at them. Add pictures first and call Use afterwards, since Use writes the list as it
 * stands.
 */
#include "support/pictures.h"

#include <unistd.h>
#include <webp/encode.h>

#include <fstream>
#include <vector>

#include "engine/io/files.h"
#include "engine/io/thread_pool.h"

TestPictures::TestPictures() : _before(ProgramFolders().assets) {
    static int count = 0;
    // The process id and the counter keep folders apart between test programs and within one.
    _folder = std::filesystem::temp_directory_path() /
              ("test-pictures-" + std::to_string(getpid()) + "-" + std::to_string(count++));
}

TestPictures::~TestPictures() {
    FinishBackground();  // some may still be loading
    ProgramFolders().assets = _before;
    std::filesystem::remove_all(_folder);
}

void TestPictures::Add(const std::string& key, int width, int height, unsigned color, const std::string& more) {
    std::vector<uint8_t> pixels;
    for (int i = 0; i < width * height; i++) {
        // Red, green, blue: 0x112233 gives the bytes 0x11, 0x22, 0x33.
        for (int shift : {16, 8, 0}) pixels.push_back(uint8_t(color >> shift));
    }
    uint8_t* bytes = nullptr;
    const size_t size = WebPEncodeLosslessRGB(pixels.data(), width, height, width * 3, &bytes);
    WriteFile(_folder / "pictures" / (key + ".webp"), {reinterpret_cast<char*>(bytes), size});
    WebPFree(bytes);
    // A picture "a" of 2 by 3 pixels gets the line "a 2 3 - 0 0" by default.
    _list += key + " " + std::to_string(width) + " " + std::to_string(height) + " " + more + "\n";
}

void TestPictures::Use() {
    WriteFile(_folder / "pictures.txt", _list);
    ProgramFolders().assets = _folder;
}
