// What wiring.cpp calls in this folder.
#pragma once

void InstallServices();

void FetchRemoteConfig();
void ReportAppLaunch();
void PrepareAds();
