#pragma once

#include "platform/Publisher.h"

/// What the environment's section "harbinda" sets for the publisher's service.
PublisherSettings ReadPublisherSettings(const Value& environment);
