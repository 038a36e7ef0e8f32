#pragma once

#include <functional>
#include <string>

/// Leaves a mode for the home screen, with the menu of modes in view.
void GoToModesPage();

/// Quill asks first, where leaving loses something. To stay is the button that stands out.
void AskWhetherToLeave(std::string message, std::function<void()> leave);
