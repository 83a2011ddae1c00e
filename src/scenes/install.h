// Entry points of this folder, called by wiring.cpp.
#pragma once

void AnnounceLeavingLevel();
void ListenForAudioSettings();
void StartHomeAudio();
void LoadLevelSounds();
void MakeAudioPlayers();
void PrepareCurtain();
void RaiseCurtain();
