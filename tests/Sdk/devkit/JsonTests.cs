/*
 * Fixes the JSON form that the SDK writes and what it accepts on reading, including type names,
 * boxes and interfaces. The strict pair ToJsonStrict and JsonToObjStrict carries runtime types,
 * which the plain pair leaves out. Parcel serves as the common carrier, because its object member
 * can hold any value.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace SdkTests;

public class JsonTests
{
    public interface IShape : IZReflection;
    public record Dot(int size) : IShape;
    public record Line : IShape;

    public class Parcel
    {
        public double Ratio { get; set; } = 2;
        public int count = 3;
        public object? content;
        public List<string> tags = ["own"];
    }

    [Fact]
    public void TheWrittenFormIsFixed()
    {
        var parcel = new Parcel { content = new DateTime(2024, 5, 6, 14, 3, 9, DateTimeKind.Utc) };
        // Fields come before properties, whatever their order in the class.
        Assert.Equal("""{"count":3,"content":"2024-05-06 14:03:09+00:00","tags":["own"],"Ratio":2.0}""", parcel.ToJsonStrict());
        // The two enums differ: ExecState is written as a number, AdType by name.
        Assert.Equal("""[1,"Reward"]""", new object[] { ExecState.Processing, AdType.Reward }.ToJson());

        var read = """{"Count":5,"unknown":1,"tags":["read"]}""".JsonToObj<Parcel>()!;
        // Names match without regard to case, unknown ones are skipped, and missing ones keep
        // their initial value. A list is added to, not replaced, so "own" stays in front.
        Assert.Equal((5, 2.0, "own read"), (read.count, read.Ratio, string.Join(' ', read.tags)));
        Assert.Null("".JsonToObj<Parcel>());
    }

    [Fact]
    public void OnlyTheStrictFormCarriesTypes()
    {
        var parcel = new Parcel { content = new List<InAppData> { new(1, 1, 1, "EUR") } };
        Assert.DoesNotContain("$type", parcel.ToJson());
        var read = Assert.IsType<List<InAppData>>(parcel.ToJsonStrict().JsonToObjStrict<Parcel>()!.content);
        Assert.Equal("EUR", read[0].isoCurrencyCode);
    }

    /// <summary>
    /// A list is judged by its element type too, so wrapping StringBuilder in one does not let it
    /// through.
    /// </summary>
    [Theory]
    [InlineData(typeof(FileInfo))]
    [InlineData(typeof(List<System.Text.StringBuilder>))]
    [InlineData(typeof(ZLocalFile))]
    [InlineData(typeof(MainGameObj))]
    public void ATextCannotNameATypeThatIsNoRecord(Type type)
    {
        string json = $$$"""{"content":{"$type":"{{{type.AssemblyQualifiedName}}}"}}""";
        Assert.Contains("is no record type", Assert.Throws<JsonSerializationException>(json.JsonToObjStrict<Parcel>).InnerException!.Message);
    }

    [Fact]
    public void ABoxComesBackWithItsValue()
    {
        Check(SealedBox.Of(0));
        Check(SealedBox.Empty<double>());
        // Text that looks like a date must come back as the same text, not as a reformatted date.
        Check(SealedBox.Of("2024-05-06T14:03:09Z"));
        Check(SealedBox.Of(SealedBox.Of(0.02)));
        Check(SealedBox.Of(new DateTime(2024, 5, 6, 14, 3, 9, DateTimeKind.Local)));
        // Declared as object, the value gets its class back only through the type name in the
        // strict form.
        Assert.IsType<InAppData>(SealedBox.Of<object>(new InAppData()).ToJsonStrict().JsonToObjStrict<SealedBox<object>>().Value);

        static void Check<T>(SealedBox<T> box) => Assert.Equal(box, box.ToJsonStrict().JsonToObjStrict<SealedBox<T>>());
    }

    [Fact]
    public void SingleMembersAreReadForgivingly()
    {
        var json = JObject.Parse("""{"yes":" TRUE ","one":1,"money":"1,234.5","none":null}""");
        Assert.True(json.TryGetBool("yes", out bool yes) && yes);
        // The number 1 is not taken for true.
        Assert.False(json.TryGetBool("one", out _) || json.TryGetDouble("missing", out _));
        Assert.True(json.TryGetDouble("money", out double money) && money == 1234.5);
        // A null member counts as found and reads as empty text, unlike a missing one.
        Assert.True(json.TryGetString("none", out string? none) && none == "");
    }

    [Fact]
    public void AnInterfaceIsReadIntoItsOnlyImplementation() => Rig.Run(() =>
    {
        // Layer.With sets the types among which the converter looks for implementations.
        Layer.With(typeof(Dot));
        Assert.Equal(new Dot(4), JsonConvert.DeserializeObject<IShape>("""{"size":4}""", new PolymorphicJsonConverter()));

        Layer.With(typeof(Dot), typeof(Line));
        // With two candidates CanConvert throws instead of answering false, so the ambiguity is
        // not passed over.
        var error = Assert.Throws<InvalidOperationException>(() => new PolymorphicJsonConverter().CanConvert(typeof(IShape)));
        Assert.StartsWith("Too many concrete implementations found for 'IShape': Dot, Line.", error.Message);
    });
}
