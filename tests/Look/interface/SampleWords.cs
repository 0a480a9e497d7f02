/*
 * Holds the sample screen's words, one record for each of five languages, in the order in which
 * the interface scene shoots them. Language also sets the direction of the layout; the other
 * fields fill the same places on each screen, so the entries have to match in shape.
 */
namespace Look;

/// <summary>What the sample screen says in one language. The last row and the first button are too long on purpose.</summary>
sealed record SampleWords(
    string Language, string Title, string State, string New, string[] Tabs, string[] Rows, string Total, string Story, string Again,
    string Done, string Hint, string Toast)
{
    /// <summary>
    /// The arguments go by position and are nearly all strings, so the compiler won't notice two
    /// that are swapped. Each entry needs at least two Tabs, as the screen reads both by index, and
    /// three Rows: the list has three prices and a well three rows high. The Arabic entry is the
    /// one with a colour tag in its hint, and it mixes a Latin name, digits and brackets into
    /// right-to-left text, which puts Shown to the test.
    /// </summary>
    public static readonly SampleWords[] All =
    [
        new("en", "Bell clock", "In use", "NEW", ["Repairs", "Cleaning Kits"],
            ["Teardown & cleaning", "Part repairs ×2", "Counterrevolutionary overwinding protection"], "TOTAL",
            "It woke Rosa for 40 years, until it fell off the shelf. She would like it back by Friday, and in orange.",
            "Play again", "Done", "DRAG the brush over the dirt", "Spotless! Rosa left a $3 tip for the careful work."),
        new("vi", "Đồng hồ chuông", "Đang dùng", "MỚI", ["Sửa chữa", "Bộ vệ sinh"],
            ["Tháo rời & vệ sinh", "Sửa linh kiện ×2", "Bộ phận chống lên dây cót quá mức cho phép"], "TỔNG CỘNG",
            "Nó đánh thức bà Rosa suốt 40 năm, cho đến khi rơi khỏi kệ. Bà muốn nhận lại trước thứ Sáu, sơn màu cam.",
            "Chơi lại lần nữa", "Xong", "KÉO cọ qua vết bẩn", "Sạch bóng! Bà Rosa thưởng $3 vì bạn làm rất cẩn thận."),
        new("hi", "घंटी वाली घड़ी", "प्रयोग में", "नया", ["मरम्मत", "सफ़ाई किट"],
            ["खोलना और सफ़ाई", "पुर्ज़ों की मरम्मत ×2", "स्प्रिंग को ज़्यादा कसने से बचाने वाली सुरक्षा प्रणाली"], "कुल",
            "इसने 40 वर्षों तक श्रीमती रोज़ा को जगाया, फिर शेल्फ़ से गिर गई। उन्हें यह शुक्रवार तक नारंगी रंग में चाहिए।",
            "फिर से खेलें", "हो गया", "ब्रश को गंदगी पर खींचें", "बिल्कुल साफ़! ध्यान से किए काम के लिए रोज़ा ने $3 की बख़्शीश दी।"),
        new("ar", "ساعة الجرس", "قيد الاستخدام", "جديد", ["الإصلاحات", "أدوات التنظيف"],
            ["التفكيك والتنظيف", "إصلاح القطع ×2", "نظام الحماية من الإفراط في شد زنبرك الساعة الرئيسي"], "المجموع",
            "أيقظت Rosa طوال 40 عامًا حتى سقطت عن الرف. تريد استعادتها قبل يوم الجمعة (15/6).",
            "العب مجددًا", "تم", "اسحب <color=#ffc46b>الفرشاة</color> فوق الأوساخ", "نظيفة تمامًا! تركت روزا إكرامية $3.50 مقابل عملك المتقن."),
        new("ja", "ベル時計", "使用中", "新着", ["修理", "お掃除キット"],
            ["分解とクリーニング", "部品の修理 ×2", "ゼンマイ巻きすぎ防止セーフティ機構"], "合計",
            "40年間ローザを起こしてきましたが、棚から落ちてしまいました。金曜日までに、オレンジ色でお願いします。",
            "もう一度遊ぶ", "完了", "ブラシで汚れをこすろう", "ピカピカ！丁寧な仕事に、ローザが$3のチップをくれました。"),
    ];
}
