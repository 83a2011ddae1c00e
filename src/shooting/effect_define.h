// Effect template names, indexed by BubbleFactory::TypeToIndex. The last spark is for an aim that can't be shot.
#pragma once
#include "board/bubble_factory.h"

struct EffectDefine {
    static constexpr const char* LineRdPrefabName = "FX_Base_ColorLine";
    static constexpr const char* SparkBeginPrefabsName[] = {"FX_Base_RedLine_Spark",    "FX_Base_GreenLine_Spark",
                                                            "FX_Base_OrangeLine_Spark", "FX_Base_BlueLine_Spark",
                                                            "FX_Base_ColorLine_Spark",  "FX_Base_WhiteLine_Spark"};
    static constexpr const char* SparkEndPrefabsName[] = {"FX_Base_RedLine_SparkEnd",    "FX_Base_GreenLine_SparkEnd",
                                                          "FX_Base_OrangeLine_SparkEnd", "FX_Base_BlueLine_SparkEnd",
                                                          "FX_Base_ColorLine_SparkEnd",  "FX_Base_WhiteLine_SparkEnd"};
    static constexpr const char* ShootPrefabsName[] = {"FX_Base_RedBallLaunch", "FX_Base_GreenBallLaunch",
                                                       "FX_Base_OrangeBallLaunch", "FX_Base_BlueBallLaunch"};
    static constexpr const char* FlowerPrefabsName[] = {"FX_Special_RedFlowerHit", "FX_Special_GreenFlowerHit",
                                                        "FX_Special_OrangeFlowerHit", "FX_Special_BlueFlowerHit",
                                                        "FX_Special_SeedlingHit"};
    // Skill titles: the four single colours, three combined, all four
    static constexpr const char* AtPrefabsName[] = {"FX_Skill_BombAT", "FX_Skill_WindmillAT", "FX_Skill_CanAT",
                                                    "FX_Skill_TopAT",  "FX_Skill_AdvancedAT", "FX_Skill_UltimateAT"};
};
