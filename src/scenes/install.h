// What wiring.cpp calls in this folder.
#pragma once

void AnnounceLeavingLevel();
void ListenForAudioSettings();
void StartHomeAudio();
void LoadLevelSounds();
void MakeAudioPlayers();
void PrepareCurtain();
void RaiseCurtain();
