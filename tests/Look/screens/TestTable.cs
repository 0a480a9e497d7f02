using Newtonsoft.Json;
using Tarvik.Services;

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
        Art/Screws|पेंच|براغي|Befestigungsschrauben
        Art/Clean_It|साफ़ करें|نظّفها|Reinigen
        """;

    static readonly string[] Columns = ["hi", "ar", "de", "vi"];

    public static void Install()
    {
        var source = new TermSource();
        foreach (string[] row in Rows.Split('\n').Select(line => line.Split('|')))
        {
            foreach (var (language, text) in Columns.Zip(row.Skip(1)))
                source.Set(row[0], language, text);
        }
        Terms.Sources.Add(source);
    }

    /// <summary>Lets the server's configuration name these links, and offer the online save.</summary>
    public static void Remote(string page = "", string group = "", string care = "", string careId = "", int reward = 100)
    {
        string json = JsonConvert.SerializeObject(new
        {
            fbPageUrl = page,
            fbGroupUrl = group,
            customerCareUrl = care,
            customerCareId = careId,
            socialReward = reward,
            enableSaveProgress = true,
        });
        ZConfig.Deliver(type => JsonConvert.DeserializeObject(json, type));
    }
}
