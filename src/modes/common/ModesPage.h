#pragma once

/// Leaves a mode for the home screen, with the menu of modes in view.
void GoToModesPage();
