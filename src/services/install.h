// Entry points of this folder, called by wiring.cpp.
#pragma once

void InstallServices();

void FetchRemoteConfig();
void ReportAppLaunch();
void PrepareAds();
