"""The words of station announcements in nine languages, as they come out of a platform's loudspeakers.

English is Festival's voice "slt" (CMU ARCTIC, free for any use with its notice); the others are eSpeak NG, whose
formant synthesis holds no recordings. Festival's Indian voices are not used: they join pieces of recordings that are
under the GPL. See assets/sounds/announcements/CREDITS.md.
"""

import subprocess
import tempfile
import wave

import numpy as np

import kit
from kit import band, peak

HIGHEST_PLATFORM = 16

# The phrases that StationAnnouncement puts together; four languages end after the train's name.
LANGUAGES = {
    "english": dict(
        voice=None,
        attention="Your kind attention, please. Train number",
        arriving="is arriving on platform number",
        scheduled="is scheduled to depart from platform number",
        will_arrive="will arrive shortly on platform number",
    ),
    "hindi": dict(
        voice="hi",
        attention="यात्रीगण कृपया ध्यान दें। गाड़ी संख्या",
        platform="प्लेटफ़ॉर्म क्रमांक",
        arriving="पर आ रही है।",
        scheduled="से रवाना होगी।",
        will_arrive="पर थोड़ी देर में आएगी।",
    ),
    "tamil": dict(
        voice="ta",
        attention="பயணிகளின் கனிவான கவனத்திற்கு. வண்டி எண்",
        ordinals="முதலாவது இரண்டாவது மூன்றாவது நான்காவது ஐந்தாவது ஆறாவது ஏழாவது எட்டாவது ஒன்பதாவது பத்தாவது "
        "பதினொன்றாவது பன்னிரண்டாவது பதிமூன்றாவது பதினான்காவது பதினைந்தாவது பதினாறாவது",
        arriving="நடைமேடைக்கு வந்து கொண்டிருக்கிறது.",
        scheduled="நடைமேடையிலிருந்து புறப்படும்.",
        will_arrive="நடைமேடைக்கு சற்று நேரத்தில் வரும்.",
    ),
    "telugu": dict(
        voice="te",
        attention="ప్రయాణికులకు విజ్ఞప్తి. రైలు నంబరు",
        platform="ప్లాట్‌ఫారం నంబరు",
        arriving="మీదకు వస్తోంది.",
        scheduled="నుండి బయలుదేరుతుంది.",
        will_arrive="మీదకు కొద్దిసేపట్లో వస్తుంది.",
    ),
    "kannada": dict(
        voice="kn",
        attention="ಪ್ರಯಾಣಿಕರ ಗಮನಕ್ಕೆ. ರೈಲು ಸಂಖ್ಯೆ",
        platform="ಪ್ಲಾಟ್‌ಫಾರ್ಮ್ ಸಂಖ್ಯೆ",
        arriving="ರಲ್ಲಿ ಆಗಮಿಸುತ್ತಿದೆ.",
        scheduled="ರಿಂದ ಹೊರಡಲಿದೆ.",
        will_arrive="ರಲ್ಲಿ ಶೀಘ್ರದಲ್ಲೇ ಆಗಮಿಸಲಿದೆ.",
    ),
    "marathi": dict(voice="mr", attention="प्रवाशांनी कृपया लक्ष द्या. गाडी क्रमांक"),
    "bengali": dict(voice="bn", attention="যাত্রীরা অনুগ্রহ করে শুনবেন। ট্রেন নম্বর"),
    "gujarati": dict(voice="gu", attention="મુસાફરો કૃપા કરીને ધ્યાન આપો. ગાડી નંબર"),
    "odiya": dict(voice="or", attention="ଯାତ୍ରୀମାନେ ଦୟାକରି ଧ୍ୟାନ ଦିଅନ୍ତୁ। ଗାଡ଼ି ସଂଖ୍ୟା"),
}

# By ExpressTrainName, from 1; spelt for an American voice.
TRAINS = {
    "goods": "Goods train",
    "shatabdi": "Shuh tob dee Express",
    "rajdhani": "Raj donny Express",
    "gatiman": "Gutty mon Express",
    "tejas": "Tay juss Express",
    "vande_bharat": "Von day Bar rut Express",
    "mahamana": "Maha mana Express",
    "humsafar": "Hum suffer Express",
    "duronto": "Do ronto Express",
    "double_decker": "Double Decker Express",
    "ac_superfast": "A. C. Super fast Express",
    "garib_rath": "Guh reeb Rut Express",
    "deccan_odyssey": "Deck in Odyssey",
    "palace_on_wheels": "Palace on Wheels",
}


def speak(voice, words):
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        if voice:
            subprocess.run(["espeak-ng", "-v", f"{voice}+f3", "-s", "145", "-p", "48", "-w", file.name, words], check=True)
        else:
            command = ["text2wave", "-eval", "(voice_cmu_us_slt_arctic_hts)", "-o", file.name]
            subprocess.run(command, input=words.encode(), check=True)
        with wave.open(file.name) as talk:
            samples = np.frombuffer(talk.readframes(talk.getnframes()), "<i2") / 32768
            places = np.arange(0, len(samples) - 1, talk.getframerate() / kit.RATE)
    samples = np.interp(places, np.arange(len(samples)), samples)
    heard = np.flatnonzero(np.abs(samples) > 0.015 * np.abs(samples).max())
    return kit.fade(samples[max(heard[0] - kit.count(0.02), 0) : heard[-1] + kit.count(0.02)], 0.01, 0.01)


def through_loudspeakers(speech):
    """A horn's narrow band, then the next two horns along the platform and the roof. The tail is short, for the next
    word waits for it."""
    tail = 0.26
    horn = kit.filtered(np.pad(speech, (0, kit.count(tail))), lambda f: band(280, 4200, 3)(f) * (1 + peak(1900, 0.7, 0.8)(f)))
    horn = np.tanh(1.5 * horn / np.abs(horn).max())
    heard = horn.copy()
    for delay, loud in ((0.085, 0.3), (0.17, 0.14)):
        kit.put(heard, loud * horn, delay)
    return kit.fade(kit.room(heard, 0.7, 0.25, band(300, 2800, 1))[: len(horn)], 0, 0.16)


def register(name, voice, words):
    kit.sound(f"announcements/{name}", level=-13, quality=0, rate=11025)(lambda: through_loudspeakers(speak(voice, words)))


for name, words in TRAINS.items():
    register(f"trains/{name}", None, words)
for language, phrases in LANGUAGES.items():
    voice = phrases.pop("voice")
    ordinals = phrases.pop("ordinals", "").split()
    says_platform = "arriving" in phrases and not ordinals
    for number in range(HIGHEST_PLATFORM + 1 if says_platform else 10):
        register(f"{language}/{number}", voice, str(number))
    for number, words in enumerate(ordinals, 1):
        register(f"{language}/platform_{number}", voice, words)
    for name, words in phrases.items():
        register(f"{language}/{name}", voice, words)
