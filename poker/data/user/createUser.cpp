#include "poker/data/UniverseFactory.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

rt::Ref<PokerUser> UniverseFactory::createUser(const In& data) { return rt::make<PokerUser>(data); }

}  // namespace poker
