/*
 * Describes the recorded fields of Message, and MessageCard as a component.
 */
#include "trip/Message.h"

RECORD_DESCRIPTION(Message, phrase, key, duration, category, polarity, messageType, flashType, score, colorType, header)
DESCRIPTION(MessageCard, Component)
