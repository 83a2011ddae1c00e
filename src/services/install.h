// Entry points of this folder, called by wiring.cpp.
#pragma once

void InstallServices();
void ConnectToOutside();  // links, haptics, HTTP: apart, since tests do without them

void FetchRemoteConfig();
void ReportAppLaunch();
void PrepareAds();
