#include "shooting/install.h"

#include "foundation/neighbours.h"
#include "shooting/ball_skill_mgr.h"
#include "shooting/born_box_mgr.h"

void InstallShooting() {
    AskNeighbours().launcher = []() -> BoardLauncher& { return BornBoxMgr::Instance(); };
    AskNeighbours().skills = []() -> BoardSkills& { return BallSkillMgr::Instance(); };
}
