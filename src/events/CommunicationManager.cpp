#include "events/CommunicationManager.h"

DESCRIPTION(Phrase, Component)
RECORD_DESCRIPTION(CommData, response_action)
DESCRIPTION(CommunicationManager, Component)
