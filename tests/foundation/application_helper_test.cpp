#include "foundation/application_helper.h"

#include <gtest/gtest.h>

#include "core/phone.h"
#include "core/platform_facts.h"
#include "core/string_util.h"
#include "core/vl_language.h"
#include "engine/platform/settings.h"
#include "home/home_test.h"

namespace {

class LinkRecorder final : public Phone {
public:
    explicit LinkRecorder(std::string& link) : _link(link) {}
    bool OpenUrl(const std::string& url, bool) override {
        _link = url;
        return true;
    }

private:
    std::string& _link;
};

using SupportMail = HomeTest;

TEST_F(SupportMail, NamesTheAppAndTheDevice) {
    std::string link;
    SetPhone(std::make_unique<LinkRecorder>(link));
    VLLocalizedString::LoadDefaultTextFile();
    Platform().model = "A&B";
    Platform().system = "OS 1";
    ServiceSettings().Set("support.address", "help@example.com");
    ApplicationHelper::ShowContactEmail();
    ServiceSettings().Set("support.address", "");
    SetPhone(std::make_unique<Phone>());

    EXPECT_EQ(std::ranges::count(link, '&'), 1);
    const std::string mail = StringUtil::UrlDecoded(link);
    EXPECT_TRUE(mail.starts_with("mailto:help@example.com?subject=Teacup Evenings Android V1.38.0 Support&body=Hello!"))
        << mail;
    EXPECT_NE(mail.find("here:\n\n\n\n\n\n\n\n-----------------------\nPlease leave"), mail.npos) << mail;
    EXPECT_NE(mail.find("\nApp: Teacup Evenings\nVersion: 1.38.0\nDevice: A&B\nSystem: OS 1\nUID:00,1,"), mail.npos)
        << mail;
}

}  // namespace
