/*
 * Reads a level from JSON and answers questions about single cells: which ball a gift draws and
 * which cells a button is linked with. Each answer comes from a linear search through the level's
 * lists.
 */
#include "board/level_conf.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/data/records.h"

int LevelRecord::GiftBallRandom(int index) const {
    static const std::vector<int> all{22, 23, 24, 33, 34, 35, 36, 50, 63, 68, 73, 84, 85, 86, 88};
    const std::vector<int>* ids = GiftBallPools.empty() ? &all : &GiftBallPools[0].Ids;
    for (const BallPoolConf& pool : GiftBallPools) {
        // The search goes on after a match, so the last pool that names the cell wins. A cell
        // named by none uses the first pool.
        if (std::find(pool.BallIds.begin(), pool.BallIds.end(), index) != pool.BallIds.end()) ids = &pool.Ids;
    }
    if (ids->empty()) ids = &all;
    return (*ids)[size_t(BoardRandom().Below(int(ids->size())))];
}

const std::vector<int>* LevelRecord::GetLinkListByIndex(int index) const {
    for (const ::ButtonLinkConf& link : ButtonLinkConf) {
        // The list includes the cell asked for. The pointer leads into this record and is valid
        // only while its links stay unchanged.
        if (std::find(link.Indexs.begin(), link.Indexs.end(), index) != link.Indexs.end()) return &link.Indexs;
    }
    return nullptr;
}

bool ReadLevel(const std::string& text, LevelConf& level) {
    std::string error;
    const Value value = ParseJson(text, &error);
    // Either step can leave a message in `error`, and an empty one means success.
    if (value.IsMap()) error = ReadRecord(value, level);
    if (!error.empty()) LogError("level file: {}", error);
    return error.empty();
}
