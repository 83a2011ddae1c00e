#include "shooting/install.h"

#include "board/neighbours.h"
#include "shooting/ball_skill_mgr.h"
#include "shooting/born_box_mgr.h"

void InstallShooting() {
    Neighbours::launcher = []() -> BoardLauncher& { return BornBoxMgr::Instance(); };
    Neighbours::skills = []() -> BoardSkills& { return BallSkillMgr::Instance(); };
}
