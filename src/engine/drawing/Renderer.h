#pragma once

#include <memory>
#include <string>

#include "engine/drawing/Sprite.h"

struct SDL_Renderer;
struct SDL_Texture;

/// SDL's window and renderer. There is one for the process: made when something is first drawn, and never
/// closed, since some drivers do not survive that.
namespace Renderer {

/// A window that the player sees; as large as asked for, unless the display is smaller.
void OpenWindow(const std::string& title, Vector2 size);
void SetIcon(const Sprite& sprite);
bool HasWindow();
bool HasDisplay();  ///< that somebody sees
/// From the window's own units, which count from its upper left corner, to the screen's pixels.
Vector2 FromWindow(Vector2 point);
Vector2 ToWindow(Vector2 screen);
int RefreshRate();  ///< of the display that the window is on, a second; 0 when nobody knows

/// The renderer, with a hidden window when none was opened.
SDL_Renderer* Get();

using Target = std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)>;
Target MakeTarget(int width, int height);  ///< null when the driver has no room for it

/// The texture as SDL has it, brought up to date; null when the driver has no room for it.
SDL_Texture* Upload(Texture& texture);
/// Brings it up to date by about so many pixels, and tells by how many.
size_t Upload(Texture& texture, size_t mostPixels);

}  // namespace Renderer
