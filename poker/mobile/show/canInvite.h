#pragma once

namespace poker {

bool canInvite();  // friends into the game, through his network or the messenger

}  // namespace poker
