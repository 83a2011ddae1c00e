// The shop's entry points, called from wiring.cpp.
#pragma once

class GameDataMgr;

void InstallShop();

void OpenStore();
void PrepareShopItems();
void ArmCakePack(GameDataMgr& attempt);
void FillPiggyBank(GameDataMgr& attempt);
