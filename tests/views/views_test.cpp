// Checks of all that stands in content/views.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/template.h"
#include "engine/io/files.h"

namespace {

// Any error in the log fails this test.
TEST(GameViews, AreSound) {
    const std::filesystem::path folder = ProgramFolders().assets + "/views";
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string key = entry.path().lexically_relative(folder).replace_extension();
        if (entry.path().extension() != ".json" || key.starts_with("clips/")) continue;
        EXPECT_TRUE(Template::Find(key)) << key;
        count++;
    }
    EXPECT_GT(count, 500);
    for (const auto& [name, key] : Template::MissingClasses()) ADD_FAILURE() << key << ": there is no class " << name;
}

}  // namespace
