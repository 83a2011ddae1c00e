#include "core/rc4.h"
#include "engine/data/value.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/application_helper.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_module.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

using SavedRecords = PlayerTest;
constexpr const char* Key = "kTrevoLampX417";

std::string Encrypted(std::string text, const char* key = Key) {
    VLEncryptRC4::Decrypt(text, key);
    return text;
}

TEST_F(SavedRecords, RoundTripAsEncryptedJson) {
    auto& props = Inventory();
    props.Add(PropID::Gold, 500);
    props.Add(PropID::Star, 2);
    SaveWriter().Finish();
    EXPECT_EQ(Encrypted(*ReadFile(SavedFile("db.prop"))),
              R"({"keys":[1,2],"values":[{"Id":1,"Num":500,"CdStartTime":0,"CdEndTime":0},)"
              R"({"Id":2,"Num":2,"CdStartTime":0,"CdEndTime":0}]})");

    auto& user = User();
    user.Level = 57;
    user.CompatibleData.OldMagicHat = true;
    user.AddClothes(9);
    const std::string text = user.Encode();
    EXPECT_TRUE(text.starts_with(R"({"Energy":0,"StartRecoverTime":0,"InfiniteEndTime":0,"InfiniteStartTime":0,)"
                                 R"("Level":57,"MainGuideId":1000,"HasRecharge":false,)"))
        << text;
    EXPECT_NE(text.find(R"("ABTestData":{"TestLevel":-1,"TestTag":-1},"AvatorPath":"")"), text.npos) << text;
    Restart();
    EXPECT_EQ(User().Encode(), text);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), 500);
}

TEST_F(SavedRecords, AFirstLaunchSavesSettingsAndVersionBeforeThePlayer) {
    SaveWriter().Finish();
    size_t count = 0;
    for ([[maybe_unused]] const auto& file : std::filesystem::directory_iterator(ProgramFolders().documents)) count++;
    EXPECT_EQ(count, 3u);
    const auto written = [&](const char* name) { return std::filesystem::last_write_time(SavedFile(name)); };
    EXPECT_LE(written("db.setting"), written("db.user"));
    EXPECT_LE(written("db.appinfo"), written("db.user"));
    EXPECT_TRUE(AppRecord().CurrentAppVersionStr.empty());

    Restart();  // before the version was checked
    EXPECT_EQ(Setting().AdsAppCode, 1090);
    EXPECT_FALSE(AppRecord().UpdateVersion());
}

TEST_F(SavedRecords, SavingOneOwnerLeavesTheOtherAlone) {
    DataManager::Instance().Save(RecordOwner::App);
    SaveWriter().Finish();
    EXPECT_TRUE(FileExists(SavedFile("db.purchase")));
    EXPECT_FALSE(FileExists(SavedFile("db.valentineGiftinfo")));
    DataManager::Instance().Save();
    SaveWriter().Finish();
    EXPECT_TRUE(FileExists(SavedFile("db.valentineGiftinfo")));
}

// The main file holds level 30 and the backup level 20. Each case damages the main file.
TEST_F(SavedRecords, ADamagedFileFallsBackToItsBackup) {
    User().Level = 20;
    User().Save();
    Restart();  // makes the backup
    User().Level = 30;
    User().Save();
    SaveWriter().Finish();
    const std::string whole = *ReadFile(SavedFile("db.user")), text = Encrypted(whole);
    const std::string backup = *ReadFile(SavedFile("dbbk.user"));
    const auto with = [&](const std::string& from, const std::string& to) {
        std::string changed = text;
        return Encrypted(changed.replace(changed.find(from), from.size(), to));
    };
    std::string noise(800, '\0');
    uint32_t seed = 1;
    for (char& c : noise) c = char((seed = seed * 1664525 + 1013904223) >> 24);

    const struct {
        const char* what;
        std::string bytes;
        int level;
        const char* logged;
    } Cases[] = {
        {"cut off", whole.substr(0, whole.size() / 2), 20, "json.decode error"},
        {"empty", "", 20, nullptr},
        {"noise", noise, 20, "json.decode error"},
        {"one byte", "x", 20, "json.decode error"},
        {"another key", Encrypted(text, "another key"), 20, "json.decode error"},
        {"no object", Encrypted("[30]"), 20, "json.decode error this is no record"},
        {"deep", Encrypted(std::string(100'000, '[')), 20, "json.decode error"},
        {"a field of another type", with("\"Level\":30", "\"Level\":\"30\""), 20, "the field Level has another type"},
        {"a field too large", with("\"Level\":30", "\"Level\":30000000000"), 20, "the field Level has another type"},
        {"a field missing", with("\"Level\":30,", ""), 1, nullptr},
        {"an unknown field", with("\"Level\"", "\"New\":[{}],\"Level\""), 30, nullptr},
    };
    for (const auto& test : Cases) {
        SCOPED_TRACE(test.what);
        WriteFile(SavedFile("db.user"), test.bytes);
        WriteFile(SavedFile("dbbk.user"), backup);
        Restart();
        EXPECT_EQ(User().Level, test.level);
        EXPECT_EQ(Setting().AdsAppCode, 1090);
        if (test.logged) {
            EXPECT_TRUE(Logged(test.logged));
        }
        EXPECT_TRUE(TakeErrors().empty());
        User().Save();
        SaveWriter().Finish();
        EXPECT_FALSE(ParseJson(Encrypted(*ReadFile(SavedFile("db.user")))).IsNull());
    }
}

TEST_F(SavedRecords, OneCopyLoadsAloneAndMakesNoBackup) {
    SaveWriter().Finish();
    WriteFile(SavedFile("db.user"), Encrypted(R"({"Level":30})"));
    WriteFile(SavedFile("dbbk.user"), Encrypted(R"({"Level":20})"));
    EXPECT_TRUE(User().LoadArchiveNew());
    EXPECT_EQ(User().Level, 30);
    SaveWriter().Finish();
    EXPECT_TRUE(User().LoadBackupNew());
    EXPECT_EQ(User().Level, 20);
    WriteFile(SavedFile("db.user"), "");
    EXPECT_FALSE(User().LoadArchiveNew());
}

TEST_F(SavedRecords, OldInstallsAreReadFromTheirFolderAndLeftAlone) {
    const std::string old = ProgramFolders().persistent;
    const std::string bytes = Encrypted(R"({"Level":42})");
    const auto start = [&](const char* name) {
        SaveWriter().Finish();
        std::filesystem::remove_all(ProgramFolders().documents);
        std::filesystem::remove_all(old);
        WriteFile(old + "/" + name, bytes);
        Restart();
        SaveWriter().Finish();
        EXPECT_EQ(User().Level, 42);
        EXPECT_TRUE(User().HasArchive());
        EXPECT_EQ(ReadFile(old + "/" + name), bytes);
    };
    start("db.user");
    EXPECT_EQ(ReadFile(SavedFile("dbbk.user")), bytes);
    start("dbbk.user");
    EXPECT_FALSE(FileExists(SavedFile("dbbk.user")));

    ProgramFolders().persistent = folder / "elsewhere";  // the first path stays in use
    Restart();
    EXPECT_EQ(User().Level, 42);
    std::filesystem::rename(old, ProgramFolders().persistent);  // until it is gone
    EXPECT_EQ(ApplicationHelper::PersistentDataPath(), ProgramFolders().persistent);
}

TEST_F(SavedRecords, DamageIsReported) {
    RecordedReports reports;
    SaveWriter().Finish();
    for (const char* name : {"db.user", "dbbk.user"}) {
        WriteFile(SavedFile(name), "x");
        WriteFile(ProgramFolders().persistent + "/" + name, "x");
    }
    EXPECT_TRUE(User().Load());
    std::string codes;
    for (const auto& [event, properties] : reports.events)
        codes += event + PrintJson(properties["exception_code"]) + " ";
    EXPECT_EQ(codes, "qz_exception2 qz_exception2 qz_exception2 qz_exception3 ");
    EXPECT_EQ(TakeErrors().size(), 4u);
}

TEST_F(SavedRecords, AFailedBackupIsLoggedAsSuch) {
    SaveWriter().Finish();
    std::filesystem::remove(SavedFile("dbbk.user"));
    std::filesystem::create_directories(SavedFile("dbbk.user") + "/in the way");
    Restart();
    SaveWriter().Finish();
    EXPECT_TRUE(Logged("BackupNew: "));
}

TEST_F(SavedRecords, AFullDiskCostsNothingButTheLastSave) {
    Inventory().Add(PropID::Gold, 100);
    SaveWriter().Finish();
    {
        const FullDisk disk(50);
        Inventory().Add(PropID::Gold, 20);
        SaveWriter().Finish();
    }
    EXPECT_TRUE(Logged("db.prop could not be written"));
    const std::string before = *ReadFile(SavedFile("db.prop"));
    EXPECT_NE(Encrypted(before).find("\"Num\":100,"), std::string::npos);
    Setting().SoundOnOff(false);  // the next save of any record retries it
    Restart();
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), 120);
}

// A record whose Load throws on request.
class BadRecord : public JsonEncryptData {
public:
    static inline bool IsBad = false;
    std::string GetKey() const override { return "bad"; }
    bool Load() override {
        if (IsBad) throw std::runtime_error("no luck");
        return false;
    }

protected:
    Value Write() const override { return {}; }
    std::string Read(const Value&) override { return ""; }
};
const RegisterRecord<BadRecord> BadRecordRecord(RecordOwner::App, 9);

TEST_F(SavedRecords, OneThatFailsLeavesTheOthersAlone) {
    Inventory().Add(PropID::Gold, 100);
    BadRecord::IsBad = true;
    Restart();
    BadRecord::IsBad = false;
    EXPECT_TRUE(Logged("the record bad could not be loaded: no luck"));
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), 100);
}

}  // namespace
