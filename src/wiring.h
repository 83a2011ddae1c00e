#pragma once

// Connects the folders of src/ with each other. Programs call it first; calling it again undoes what a test has
// changed.
void InstallGame();
void ListConfigTables();  // a part of it
