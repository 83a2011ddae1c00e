// Reports what advertisements earn: each one, and a total whenever it has reached a cent.
#pragma once
#include "services/ad_network.h"

void ReportAdRevenue(AdMediation network, const AdPaidValue& paid);
