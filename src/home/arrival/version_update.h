// Shared by the app-update notice and the reward for updating.
#pragma once

bool IsTooNewForUpdateNotice();  // players at a low level get neither
