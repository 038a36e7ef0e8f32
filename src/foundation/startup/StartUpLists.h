#pragma once

#include "foundation/startup/GameManager.h"

/// Which managers start-up and a soft restart drive, and in which order. They stand here by name, so that the
/// foundation needs no header of a feature.
namespace StartUpLists {

/// Texts, sprites, templates and cached content: what the loading panel itself is made of.
GameManager::Batch BeforeInterface();
GameManager::Batch BeforeLogin();
/// The login, new content, then every feature's configuration and state, and last the home screen.
GameManager::Batch SessionAndFeatures();

GameManager::Batch SoftRestart(bool resetSession);

}  // namespace StartUpLists
