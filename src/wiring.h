// Wires the layers of src/ together.
#pragma once

// Call it before anything else. Calling it again undoes a test's overrides.
void InstallGame();
void ListConfigTables();  // called by InstallGame
