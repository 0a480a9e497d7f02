/*
 * Holds the English greetings as plain data: Lines has several for each customer, First has one
 * for each, and Default belongs to nobody. A greeting is a short word for the customer's look,
 * such as "wave" or "shy", then the sentence, and at times the AfterShut mark. Lines and First
 * have the same seventeen keys, so a new customer belongs in both. The Vietnamese is kept
 * elsewhere, so a sentence changed here leaves its translation as it was, and that has to be
 * brought into line by hand.
 */
namespace Velmora.Shop;

// Each customer's greetings. Their Vietnamese stands with the other texts, under the terms that Line names.
public static partial class Welcome
{
    /// <summary>
    /// Names no customer, habit or closed day, so it suits a person who has no entry in Lines or
    /// First. Keep it that general: the other greetings lean on who is speaking, as with the café
    /// or the school register. It has no AfterShut mark, and so makes no claim about the day
    /// before.
    /// </summary>
    static readonly Greeting Default = new("happy", "The shop's open again! So glad.");

    static readonly Dictionary<string, Greeting[]> Lines = new()
    {
        ["zoe"] =
        [
            new("wave", "You're back! I rode by, saw the shop open and got so happy."),
            new("cheer", "Oh, there you are! I came by yesterday and you were closed.", AfterShut: true),
            new("happy", "You're back! My first stop today is your shop."),
        ],
        ["an"] =
        [
            new("wave", "Oh, hello. You came back, just like a comet. Only sooner."),
            new("shy", "I, um… saw your light on. I notice lights."),
        ],
        ["lyra"] =
        [
            new("smirk", "You're open. The street was almost too quiet. Almost."),
            new("neutral", "Ah, side B. I wondered when you'd turn over."),
        ],
        ["khai"] =
        [
            new("smirk", "Open again! The first cup is yours. …I may have drunk half."),
            new("serious", "My café never closes. …Well. It did on Tuesday. Welcome back.", AfterShut: true),
        ],
        ["kiki"] =
        [
            new("happy", "You're back online! Wait till I tell chat!"),
            new("laugh", "The shop respawned! I knew it, I knew it!", AfterShut: true),
        ],
        ["hector"] =
        [
            new("neutral", "Back in port, I see. I once stayed shut for three whole winters.", AfterShut: true),
            new("smirk", "While you were gone I kept a shark off your doorstep. No charge."),
        ],
        ["toby"] =
        [
            new("cheer", "You're open! I ran here in eleven seconds. That's a record!"),
            new("laugh", "You're back! That ball mark on your shutter was there already."),
        ],
        ["milo"] =
        [
            new("cheer", "Extra, extra! Repair shop opens again! Street overjoyed!"),
            new("laugh", "Missing repairman found in own shop! I'm putting you on page one.", AfterShut: true),
        ],
        ["amara"] =
        [
            new("happy", "There you are, open with the sun, like a morning glory."),
            new("laugh", "I told everyone you weren't dead, only dormant!", AfterShut: true),
        ],
        ["tung"] =
        [
            new("neutral", "You're back. Good."),
            new("smirk", "…Hi. Inky says hi too."),
        ],
        ["vera"] =
        [
            new("serious", "Present at last. I had marked you absent in the register.", AfterShut: true),
            new("smirk", "Open, and on time. Nine out of ten. The step wants sweeping."),
        ],
        ["walter"] =
        [
            new("smirk", "So you do still work here. I'd nearly learnt to mend things myself.", AfterShut: true),
            new("happy", "Open again. Good. An old man needs somewhere to grumble."),
        ],
        ["claire"] =
        [
            new("cheer", "Your lamp's on again! Hold still, that light is perfect."),
            new("happy", "The whole street is a shade warmer with your shutter up."),
        ],
        ["lan"] =
        [
            new("happy", "Welcome back. Hanh said you had gone to sea. I said you had not.", AfterShut: true),
            new("neutral", "Open again. Your sign hangs two centimetres low on the left."),
        ],
        ["hanh"] =
        [
            new("smirk", "I knew you'd open today. I told the whole market before you were up."),
            new("happy", "Have you heard? The repair shop is open again! Oh. It's you.", AfterShut: true),
        ],
        ["phuc"] =
        [
            new("cheer", "Sweets, fresh sweets! And the repair shop's open! Here, have two!"),
            new("happy", "You're back, and thinner! Eat this first. Then we talk.", AfterShut: true),
        ],
        ["vy"] =
        [
            new("cheer", "La-la-la, the doctor is in! Your waiting room missed you."),
            new("happy", "Mm-hm-hm… shutter up, good colour. The shop has made a full recovery.", AfterShut: true),
        ],
    };

    /// <summary>For a customer who has never been in, and found the shop closed the day before.</summary>
    static readonly Dictionary<string, Greeting> First = new()
    {
        ["zoe"] = new("wave", "Oh good, you're open! I rode by yesterday and it was closed."),
        ["an"] = new("shy", "I came yesterday, but it was shut. I didn't like to knock."),
        ["lyra"] = new("neutral", "I came by yesterday. Had a good long look at your shutter."),
        ["khai"] = new("serious", "You were shut yesterday. I wasn't waiting. …Only an hour."),
        ["kiki"] = new("happy", "Yesterday this door was locked! Did I just unlock a new level?"),
        ["hector"] = new("neutral", "You were shut yesterday. I knocked so hard, the tide went out."),
        ["toby"] = new("cheer", "It's open! It was shut yesterday, and that wasn't my fault."),
        ["milo"] = new("cheer", "Yesterday: boy finds door shut! Today: door open! More to follow!"),
        ["amara"] = new("happy", "You were still in bud yesterday, so I let you be."),
        ["tung"] = new("neutral", "Open. Good."),
        ["vera"] = new("serious", "I called yesterday and you were absent. I trust you have a note."),
        ["walter"] = new("wave", "There you are! I walked here yesterday for nothing. On these knees."),
        ["claire"] = new("happy", "You were closed yesterday, but the sun on your shutter was lovely."),
        ["lan"] = new("happy", "I came yesterday at ten past four, and you were closed. Today suits."),
        ["hanh"] = new("neutral", "You were shut yesterday. I have heard three different reasons."),
        ["phuc"] = new("happy", "You were shut yesterday, so I saved you a sesame sweet."),
        ["vy"] = new("cheer", "I missed visiting hours yesterday! Have you room for a new patient?"),
    };
}
