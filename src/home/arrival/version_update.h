// Level requirement of the app-update notice and of the reward for updating.
#pragma once

bool IsTooNewForUpdateNotice();  // players at a low level get neither
