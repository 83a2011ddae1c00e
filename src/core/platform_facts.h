// What the program knows of its device and of itself. Whoever starts it fills this in; nothing else asks the system.
#pragma once
#include <string>

struct PlatformFacts {
    int memory = 8192;               // megabytes
    bool compressedTextures = true;  // phones without them count as weak
    int screenWidth = 1080, screenHeight = 1920;
    int safeTop = 0, safeBottom = 0;  // pixels that a cut-out or the home bar takes
    std::string language = "en";      // "pt-BR", "zh-Hant"
    std::string model, system;

    std::string productName = "Teacup Evenings";
    std::string version = "1.38.0";
    std::string package = "com.varnel.rarore";
};

PlatformFacts& Platform();
PlatformFacts ReadPlatformFacts();  // from the system, but for the screen
