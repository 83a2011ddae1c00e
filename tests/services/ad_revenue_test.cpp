/*
 * Reports half a cent from each of two networks with a restart between them; the total appears
 * only once the saved sum reaches 0.01.
 */
#include "services/ad_revenue.h"

#include "support/player_test.h"

namespace {

using AdRevenue = PlayerTest;

TEST_F(AdRevenue, AddsUpToACentOverRestarts) {
    const auto hasTotal = [&] { return ReadFile(SavedFile("reports.jsonl"))->find("Total_Ads") != std::string::npos; };
    const AdPaidValue half = {.value = 0.005, .source = "shop"};
    ReportAdRevenue(AdMediation::Admob, half);
    EXPECT_FALSE(hasTotal());
    Restart();
    ReportAdRevenue(AdMediation::IronSource, half);
    EXPECT_TRUE(hasTotal());
}

}  // namespace
