// Device and application info: memory, screen, language, version. Filled in at start-up; Device::SetScreen
// updates the screen size.
#pragma once
#include <string>

struct PlatformFacts {
    int memory = 8192;               // megabytes
    bool compressedTextures = true;  // devices without them may count as low-end
    int screenWidth = 1080, screenHeight = 1920;
    int safeTop = 0, safeBottom = 0;  // pixels that a cut-out or the home bar takes
    std::string language = "en";      // "pt-BR", "zh-Hant"
    std::string model, system;

    std::string productName = "Teacup Evenings";
    std::string version = "1.38.0";
    std::string package = "com.varnel.rarore";
};

PlatformFacts& Platform();
PlatformFacts ReadPlatformFacts();  // queries the system for memory, language, model and OS
