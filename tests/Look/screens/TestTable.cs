/*
 * Feeds the game's text and configuration lookups with test data, so that screens can be drawn
 * with texts that strain their layout. Install parses the Rows table into a TermSource, one line
 * for a term and one column for a language, and adds that source to Terms.Sources. Remote is
 * independent of it: it builds a set of configuration values and pushes them through
 * SCRemoteConfigs.OnData, as if they had arrived. Both change state outside this class and return
 * nothing, so a scene or test has to call them before it opens the screens that are to show the
 * result.
 */
using Tarvik.Services;
using Tarvik.Services.RemoteConfigCms;

namespace Look;

/// <summary>A small table of texts that are hard to fit: Hindi, Arabic, and as "de" words that are far too long.</summary>
static class TestTable
{
    /// <summary>Term | Hindi | Arabic | over-long, and for a term of the samples' own, Vietnamese.</summary>
    const string Rows = """
        Test/Device|घंटी वाली घड़ी|ساعة الجرس|Doppelglockenreisewecker|Đồng hồ
        Test/Lesson|पेचकस को पेंच तक खींचें, फिर पेंच निकलने तक वहीं दबाए रखें|اسحب المفك إلى البرغي ثم أبقه هناك حتى يخرج البرغي|ZIEHE den Kreuzschlitzschraubendreher zu einer Gehäuseschraube und HALTE ihn dort, bis sie herauskommt|KÉO tua vít tới con ốc rồi GIỮ nguyên cho đến khi ốc rời ra
        Test/Note|काम 12 पर वापस|العودة إلى المهمة 12|Zurück zum unterbrochenen Reparaturauftrag Nummer 12|Quay lại việc số 12
        Test/Services|सेवाएँ|الخدمات|Instandsetzungsdienstleistungen|Dịch vụ
        Test/Teardown|खोलना और सफ़ाई|التفكيك والتنظيف|Komplettzerlegung und Tiefengrundreinigung aller Teile|Tháo rời & vệ sinh
        Test/Repairs|पुर्ज़ों की मरम्मत ×2|إصلاح القطع ×2|Einzelteilinstandsetzungen ×2|Sửa linh kiện ×2
        Test/Painting|रंगाई|الطلاء|Lackierung|Sơn
        Test/Wrong|रंग माँग के अनुसार नहीं|الطلاء ليس كما طُلب|Lackierung nicht wunschgemäß|Sơn không đúng yêu cầu
        Test/Tips|बख़्शीश|الإكراميات|Trinkgelder|Tiền boa
        Test/Quick|⚡ तेज़ सेवा|⚡ خدمة سريعة|⚡ Schnellbedienungszuschlag|⚡ Làm nhanh
        Test/Careful|✋ सावधानी से काम|✋ عمل متقن|✋ Sorgfältige Arbeit|✋ Làm cẩn thận
        Test/Returned|बिना मरम्मत लौटाया|أُعيد دون إصلاح|Unrepariert zurückgegeben|Trả lại khi chưa sửa
        Test/Half|अब आधा भुगतान मिलेगा|ستحصل على نصف الأجر|Dieser Auftrag bringt nur noch die Hälfte|Chỉ được nửa tiền
        Hud/Take_Apart|खोलें|التفكيك|Auseinandernehmen
        Hud/Rebuild|जोड़ें|التجميع|Wiederzusammenbauen
        Hud/Done|✓ हो गया|✓ تم|✓ Fertiggestellt
        Hud/Added_To_The_Album|एल्बम में जोड़ा गया|أُضيف إلى الألبوم|Zum Sammelalbum hinzugefügt
        Clean/Spotless|बिल्कुल साफ़! ✨|نظيف تمامًا! ✨|Blitzeblankgeputzt und aufpoliert! ✨
        Art/Done|हो गया|تم|Fertiggestellt
        Art/Next|आगे|التالي|Weiter zum allernächsten Auftrag
        Art/Retry|फिर से|أعد المحاولة|Erneut versuchen
        Art/No_Hearts|दिल ख़त्म!|نفدت القلوب!|Keine Herzen mehr übrig!
        Art/Paid|भुगतान|مدفوع|BEZAHLT
        Art/Returned|लौटाया|مُعاد|ZURÜCKGEGEBEN
        Art/Thank_You|धन्यवाद!|شكرًا لك!|HERZLICHEN DANK!
        Art/See_You|फिर मिलेंगे|إلى اللقاء|AUF WIEDERSEHEN
        Bill/TOTAL|कुल|المجموع|GESAMTRECHNUNGSBETRAG
        Day/The_First_Day|पहला दिन|اليوم الأول|Der allererste Geschäftsöffnungstag
        Day/Day|दिन {[p0]}|اليوم {[p0]}|Arbeitstag {[p0]}
        Day/Opening_Day|उद्घाटन का दिन|يوم الافتتاح|Eröffnungstag
        Day/Rainy|बारिश|ممطر|Regnerisch
        Day/Afternoon|दोपहर|بعد الظهر|Nachmittag
        Comic/Skip|छोड़ें ›|تخطي ›|Überspringen ›
        Comic/Tap_To_Continue|जारी रखने के लिए टैप करें|انقر للمتابعة|Zum Fortfahren tippen
        Settings/Settings|सेटिंग्स|الإعدادات|Benutzervoreinstellungen
        Settings/Language|भाषा|اللغة|Sprachauswahl
        Settings/Graphics|ग्राफ़िक्स|الرسومات|Darstellungsqualität
        Settings/Auto|स्वतः|تلقائي|Automatisch
        Settings/High|उच्च|عالية|Hoch
        Settings/Medium|मध्यम|متوسطة|Mittelmäßig
        Settings/Low|निम्न|منخفضة|Niedrig
        Settings/Light|रोशनी|الإضاءة|Schreibtischlampe
        Settings/Follow|फ़ॉलो करें|تابع|Seite abonnieren
        Settings/Restart|↻ फिर से शुरू|↻ إعادة البدء|↻ Auftrag neu beginnen
        Settings/Return_The_Item|   सामान लौटाएँ|   إعادة الجهاز|   Gerät unrepariert zurückgeben
        Sheet/Restart_This_Level|यह स्तर फिर से शुरू करें?|إعادة بدء هذا المستوى؟|Diesen Reparaturauftrag wirklich neu beginnen?
        Sheet/All_Progress_Will_Be_Lost|सारी प्रगति मिट जाएगी। उपकरण अपनी मूल स्थिति में लौट जाएगा।|سيضيع كل التقدم، وسيعود الجهاز إلى حالته الأصلية التي وصل بها.|Sämtliche Arbeitsfortschritte gehen verloren.
        Sheet/Cancel|रद्द करें|إلغاء|Abbrechen
        Sheet/Restart|फिर से शुरू|إعادة البدء|Neustartbestätigung
        Sheet/Strange_Part|अनजान पुर्ज़ा|قطعة غريبة|Unidentifizierbares Einzelteil
        Shop/Shop|दुकान|المتجر|Zubehörfachgeschäft
        Shop/Tab/mats|मरम्मत की चटाई|حصائر الإصلاح|Reparaturunterlagen
        Shop/Tab/paints|रंग|الدهانات|Lackfarben
        Shop/Tab/props|औज़ार|الأدوات|Werkzeuge
        Shop/Tab/kits|सफ़ाई किट|أطقم التنظيف|Reinigungsausrüstungen
        Shop/Tab/packs|स्टिकर|الملصقات|Aufkleber
        Shop/New|नया|جديد|NEU
        Shop/In_Use|उपयोग में|قيد الاستخدام|In Verwendung
        Shop/Watch_Ad|विज्ञापन {[p0]}|إعلان {[p0]}|Werbung ansehen {[p0]}
        Shop/After_Level|स्तर {[p0]} के बाद|بعد المستوى {[p0]}|Nach Auftragsnummer {[p0]}
        Shop/Mat/blue|नीला|أزرق|Blau
        Shop/Mat/forest|जंगल जैसा गहरा हरा रंग|أخضر الغابة الداكن العميق|Tannenwaldgrün mit Verlauf
        Shop/Mat_Bought|{[p0]} चटाई ख़रीद ली!|تم شراء حصيرة {[p0]}!|Die Reparaturunterlage {[p0]} wurde gekauft und ausgelegt!
        Shop/Colours_You_Buy_Appear_On|ख़रीदे हुए रंग आपकी रंग-पट्टी पर दिखते हैं।|تظهر الألوان التي تشتريها على لوحة الألوان الخاصة بك.|Gekaufte Farben erscheinen auf deiner Palette.
        Art/On_The_Bench|मेज़ पर|على الطاولة|Liegt auf der Werkbank
        Art/Play_Again|फिर खेलें|العب مجددًا|Noch einmal spielen
        NewIn/New_In_The_Shop|दुकान में नया!|جديد في المتجر!|Neu im Zubehörfachgeschäft!
        NewIn/New_Items|दुकान में {[p0]} नई चीज़ें!|{[p0]} عناصر جديدة في المتجر!|{[p0]} neue Gegenstände im Zubehörfachgeschäft!
        NewIn/Shop_Now|अभी ख़रीदें|تسوّق الآن|Jetzt einkaufen gehen
        Album/Photo_Album|फ़ोटो एल्बम|ألبوم الصور|Erinnerungsfotoalbum
        Album/Fix_Your_First_Device_And|पहला उपकरण ठीक करें, उसकी फ़ोटो यहाँ आएगी।|أصلح جهازك الأول وستظهر صورته هنا في الألبوم.|Repariere dein erstes Gerät, dann landet sein Foto hier.
        NoticePanel/To_You_A_Friend_Of|प्यारे दोस्त|صديقي العزيز|Hochverehrte Kundschaft
        NoticePanel/Shop_Grows_Ads_Help|दुकान चलाने के लिए कुछ विज्ञापन ज़रूरी हैं।\nसाथ देने के लिए धन्यवाद!|نحتاج إلى بعض الإعلانات ليبقى المتجر مفتوحًا.\nشكرًا لوجودك معنا!|Wir brauchen ein paar Werbeeinblendungen, damit der Laden offen bleibt.\nDanke!
        NoticePanel/Keep_Playing|विज्ञापनों के साथ खेलें|تابع اللعب مع الإعلانات|Mit Werbeeinblendungen weiterspielen
        ReviewPanel/Ask_Title|दुकान कैसी लगी?|ما رأيك في المتجر؟|Wie gefällt dir die Reparaturwerkstatt?
        AccountPanel/Btn_Sign_In_With|{[p0]} से साइन इन|الدخول عبر {[p0]}|Anmelden mit {[p0]}
        AccountPanel/Signing_In|साइन इन हो रहा है|جارٍ تسجيل الدخول|Anmeldung läuft
        AccountPanel/Saved_Online|ऑनलाइन सहेजा|محفوظ عبر الإنترنت|Online gespeichert
        AccountPanel/Job_N|काम {[p0]}|المهمة {[p0]}|Auftrag {[p0]}
        Art/Screws|पेंच|براغي|Befestigungsschrauben
        Art/Clean_It|साफ़ करें|نظّفها|Reinigen
        """;

    /// <summary>
    /// The language of each text column in Rows, in the same order, not counting the term in front.
    /// Position is the sole link between a text and its language, so a new language needs its code
    /// here and its text at the same place in the rows. Vietnamese stands last because the rows
    /// outside "Test/" stop after German, and a row can leave out columns at its end but not in the
    /// middle.
    /// </summary>
    static readonly string[] Columns = ["hi", "ar", "de", "vi"];

    /// <summary>
    /// Parses Rows anew on each call and registers the result as one more source. A row is cut at
    /// every "|", so a text can't contain that character: it would push the rest of the row one
    /// language to the right. Nothing is trimmed either, which keeps the three leading spaces in
    /// the texts of Settings/Return_The_Item. Placeholders such as {[p0]} pass through untouched
    /// and stay for whoever looks the term up to fill in.
    /// </summary>
    public static void Install()
    {
        // Collects the whole table first and is added to Terms.Sources after the loop, so the list
        // doesn't hold a half-filled source while the rows are being read.
        var source = new TermSource();
        // The raw string drops the indentation that its closing quotes share with the rows, so
        // row[0] is the bare term, such as "Hud/Done". The closing quotes stand on their own line
        // and add no empty row at the end.
        foreach (string[] row in Rows.Split('\n').Select(line => line.Split('|')))
        {
            // Zip stops at the shorter side, and that is what allows rows of different length.
            // Test/Painting has four texts and sets hi, ar, de and vi; Hud/Rebuild has three, so
            // it sets hi, ar and de, and this source gets no Vietnamese for it. A text beyond the
            // fourth would be dropped without an error. In a raw string \n is a backslash and a
            // letter, so it is turned into a real line break here, as in the two-line text of
            // NoticePanel/Shop_Grows_Ads_Help.
            foreach (var (language, text) in Columns.Zip(row.Skip(1)))
                source.Set(row[0], language, text.Replace(@"\n", "\n"));
        }
        // The source is added to those already in the list and replaces none, and nothing here
        // takes it out again.
        Terms.Sources.Add(source);
    }

    /// <summary>Lets the server's configuration name these links, and offer the online save.</summary>
    public static void Remote(string page = "", string group = "", string care = "", string careId = "", int reward = 100)
    {
        // The keys are plain strings that must match the names the configuration's reader asks
        // for; the compiler can't check them. A link left out by the caller is still present as an
        // empty string, not as a missing key, so Remote(page: "x") sends one filled link and three
        // empty ones. The values keep their own types inside object: the reward is an int and the
        // save switch a bool, not text. No parameter turns the online save off.
        var configs = new Dictionary<string, object?>
        {
            ["fbPageUrl"] = page,
            ["fbGroupUrl"] = group,
            ["customerCareUrl"] = care,
            ["customerCareId"] = careId,
            ["socialReward"] = reward,
            ["enableSaveProgress"] = true,
        };
        // The initializer fills configs before OnData runs, so the handler finds the complete set.
        // A later call starts from a new dictionary, and links given in an earlier call are empty
        // in it unless they are passed again.
        new SCRemoteConfigs { configs = configs }.OnData();
    }
}
