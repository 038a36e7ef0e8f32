#pragma once

#include <boost/describe/enum.hpp>

/// Words run Right or Down.
enum class CrossDirection { None, Left, Up, Right, Down };
BOOST_DESCRIBE_ENUM(CrossDirection, None, Left, Up, Right, Down)
