// Stands in for a phone on the desktop. Service options: "review" unsupported (default), shown, failed;
// "haptics" off, on; "apps": the URL schemes of installed apps, such as "market"; "links" opened, failed.
#pragma once
#include "core/phone.h"

// With `opensLinks`, links open in the system's browser or mail program; otherwise they are only logged.
std::unique_ptr<Phone> MakeLocalPhone(bool opensLinks);
