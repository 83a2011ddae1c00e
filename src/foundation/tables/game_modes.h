// The goals that a level can have, one row each. tools/levels/build.py reads the names from here.
#pragma once
#include <cstddef>
#include <span>

enum class GameType { CleanAll, SavePet, Upwards, ChaseBoss, RotateMap, Count };

struct ModeInfo {
    GameType type;
    const char* name;             // in the level art; ui/GoalPicture may have a child of this name
    const char* editorName = "";  // in the level editor's list, which leaves out a mode without one
    const char* goalText;         // text key of the goal's title. Its explanation has the same key and "_target"
    const char* goalPicture;      // in popups; its key begins with "Common/"
    const char* hudPicture;       // in the header; its key begins with "Game/"
    const char* view = "";        // template of the mode's own objects in the scene
    std::span<const char* const> preloads = {};  // templates
    bool hasShield = false;          // the board reaches down to the launcher, which is drawn behind a shield
    bool showsBallsLeft = false;     // in the header, instead of the progress
    bool goalItemsFly = false;       // to the header, which counts them when they arrive
    bool hasRows = true;             // no skill acts on the rows of a board that turns
    bool countsInvalidShots = true;  // shots that remove nothing
    bool girlLikesWipes = true, girlLikesDrops = true;  // false: she cheers for what the figure on the board does
};

inline constexpr const char* PetTemplates[] = {"CatBall_Hit", "PetFallCtrl"};

inline constexpr ModeInfo GameModes[] = {
    {.type = GameType::CleanAll,
     .name = "clear",
     .goalText = "^save_corgi",
     .goalPicture = "target_icon_001",
     .hudPicture = "icon-goal-clean",
     .showsBallsLeft = true},
    {.type = GameType::SavePet,
     .name = "pets",
     .editorName = "Pets",
     .goalText = "^save_corgi",
     .goalPicture = "target_icon_001",
     .hudPicture = "icon_105",
     .preloads = PetTemplates,
     .goalItemsFly = true},
    {.type = GameType::Upwards,
     .name = "climb",
     .editorName = "Climbing dog",
     .goalText = "^help_friend",
     .goalPicture = "target_icon_002",
     .hudPicture = "icon_106",
     .view = "UpwardsGame",
     .hasShield = true,
     .girlLikesDrops = false},
    {.type = GameType::ChaseBoss,
     .name = "boss",
     .editorName = "Boss",
     .goalText = "^rid_boss",
     .goalPicture = "target_icon_003",
     .hudPicture = "icon_107",
     .view = "ChaseBossGame",
     .hasShield = true,
     .countsInvalidShots = false,
     .girlLikesWipes = false,
     .girlLikesDrops = false},
    {.type = GameType::RotateMap,
     .name = "flower",
     .editorName = "Flowers",
     .goalText = "^help_flowers",
     .goalPicture = "target_icon_004",
     .hudPicture = "icon_108",
     .view = "RotateMapGame",
     .goalItemsFly = true,
     .hasRows = false,
     .countsInvalidShots = false},
};

static_assert(
    [] {
        size_t rows = 0;
        for (const ModeInfo& mode : GameModes) {
            if (size_t(mode.type) != rows++) return false;
            if (!mode.name || !mode.goalText || !mode.goalPicture || !mode.hudPicture) return false;
        }
        return rows == size_t(GameType::Count);
    }(),
    "every game mode needs a whole row, in the order of GameType");

// A level file may hold any number. A level with an unknown mode can't be played; the level editor, where its mode can
// be corrected, shows it like one with the first mode.
constexpr bool IsKnown(GameType type) {
    return size_t(type) < std::size(GameModes);
}
constexpr const ModeInfo& InfoOf(GameType type) {
    return GameModes[IsKnown(type) ? size_t(type) : 0];
}
