// The list of all pictures (pictures.txt): their keys, sizes, borders and files.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/picture_cache.h"

struct PictureEntry {
    std::string key;
    Slices slices;
    Region region;  // on its baked page
    PictureSource* source = nullptr;
    int copies = 0;  // reference count; only for generated pictures and those placed in an atlas
};

class PictureList {
public:
    static PictureList& Get();

    PictureEntry* Find(std::string_view key);               // null for an unknown key
    PictureEntry* FindOrPlaceholder(std::string_view key);  // logs an unknown key, once
    std::vector<std::string> KeysIn(std::string_view folder);

private:
    void Read();
    bool ReadLine(const std::string& line);

    std::string _folder;                                        // the assets that were listed
    std::map<std::string, PictureEntry, std::less<>> _entries;  // never erased: pictures point to them
    std::map<std::string, PictureSource> _sources;              // by file
};
