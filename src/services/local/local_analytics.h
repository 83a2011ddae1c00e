#pragma once
#include <memory>

#include "foundation/analytics_service.h"

std::unique_ptr<AnalyticsService> MakeLocalAnalytics();
