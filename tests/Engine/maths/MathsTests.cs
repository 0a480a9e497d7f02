/*
 * Checks rotations, colours, boxes and noise by reaching the same result in two ways, or by
 * comparing it with numbers worked out by hand. The tests go without Rig.Run and share no state,
 * so their order does not matter. Near.Equal serves where rounding may differ, Assert.Equal where
 * the value has to be exact.
 */
namespace EngineTests;

public class MathsTests
{
    [Fact]
    public void EulerAnglesApplyZThenXThenY()
    {
        // In a product of quaternions the right-hand factor acts first: Z by 70, then X by 30,
        // then Y by 50 degrees.
        var stepByStep = Maths.AngleAxis(50, Vector3.Up) * Maths.AngleAxis(30, Vector3.Right) * Maths.AngleAxis(70, Vector3.Forward);
        Near.Equal(stepByStep, Maths.Euler(30, 50, 70));
        Near.Equal(Vector3.Right, Maths.Euler(0, 90, 0) * Vector3.Forward);
        Near.Equal(Vector3.Up, Maths.Euler(90, 0, 0) * Vector3.Back);
    }

    /// <summary>
    /// At an X of 90 or -90, Y and Z turn about one axis and the angles are not unique, so
    /// rotations are compared, not angles. The half turn gives FromTo two opposite directions,
    /// which have no single axis between them.
    /// </summary>
    [Theory]
    [InlineData(30, 50, 70)]
    [InlineData(-100, 200, 10)]
    [InlineData(90, 40, 25)]
    [InlineData(-90, 40, 25)]
    [InlineData(0, 180, 0)]
    public void ARotationComesBackFromEachOfItsForms(float x, float y, float z)
    {
        var rotation = Maths.Euler(x, y, z);
        var (degrees, axis) = Maths.ToAngleAxis(rotation);
        var point = new Vector3(1, 2, 3);

        Near.Equal(rotation, Maths.Euler(Maths.EulerAngles(rotation)));
        Near.Equal(rotation, Maths.AngleAxis(degrees, axis));
        Near.Equal(rotation, Maths.LookRotation(rotation * Vector3.Forward * 3, rotation * new Vector3(0, 1, 0.5f)));
        // FromTo leaves the roll open, so just the turned direction is compared.
        Near.Equal(rotation * Vector3.Forward, Maths.FromTo(Vector3.Forward, rotation * Vector3.Forward) * Vector3.Forward);
        Near.Equal(Maths.Mirror(rotation * point), Maths.Mirror(rotation) * Maths.Mirror(point));
    }

    [Fact]
    public void WhatHasNoDirectionGivesNoNaN()
    {
        Assert.Equal(Vector3.Zero, new Vector3(5e-6f, 0, 0).Normalised);
        Assert.Equal(Quaternion.Identity, Maths.LookRotation(Vector3.Zero, Vector3.Up));
        Assert.Equal(0, Maths.Angle(Vector3.Zero, -Vector3.One));
        Near.Equal(Vector3.Up, Maths.LookRotation(Vector3.Up, Vector3.Up) * Vector3.Forward);
    }

    /// <summary>
    /// Short forms double their digits, so f80 is FF8800. A wrong length, a wrong digit or an
    /// unknown name gives clear. HSV carries no alpha, which is why it is passed on separately.
    /// </summary>
    [Theory]
    [InlineData("#f80", "#FF8800")]
    [InlineData("#f808", "#FF880088")]
    [InlineData("#2b547C", "#2B547C")]
    [InlineData("#2B547C80", "#2B547C80")]
    [InlineData("orange", "#FFA500")]
    [InlineData("#12345", "#00000000")]
    [InlineData("#ggg", "#00000000")]
    [InlineData("brass", "#00000000")]
    public void ColoursAreReadAndSurviveTheirOtherForms(string text, string expected)
    {
        var colour = Colour.Parse(text);
        var (hue, saturation, value) = colour.ToHsv();

        Assert.Equal(expected, colour.ToString());
        Assert.Equal(expected, colour.Linear.Srgb.ToString());
        Assert.Equal(expected, Colour.FromHsv(hue, saturation, value, colour.A).ToString());
    }

    [Fact]
    public void ATurnedBoxHoldsItsCornersAndIsMetByRays()
    {
        var box = new Bounds(new Vector3(-1, 0, 2), new Vector3(3, 1, 4));
        var matrix = Maths.Trs(Vector3.One, Maths.Euler(20, 30, 40), new Vector3(1, 2, 3));
        var corners = Bounds.Of([.. Enumerable.Range(0, 8).Select(i => Vector3.Transform(box.Corner(i), matrix))]);

        Near.Equal(corners.Min, box.Transformed(matrix).Min);
        Near.Equal(corners.Max, box.Transformed(matrix).Max);
        // The top of the box lies at y = 1, so a ray from y = 5 meets it after 4; turned upwards,
        // it has the box behind it.
        Assert.True(box.IsHitBy(new Ray(new Vector3(0, 5, 3), Vector3.Down), out float distance));
        Assert.Equal(4, distance);
        Assert.False(box.IsHitBy(new Ray(new Vector3(0, 5, 3), Vector3.Up), out _));
        Assert.False(Bounds.Empty.IsHitBy(new Ray(Vector3.Zero, Vector3.One), out _));
    }

    [Fact]
    public void NoiseIsSmoothAndVaries()
    {
        // The samples run from -10 to almost 10 in x and so pass through negative coordinates and
        // zero. The spread check below rules out a constant.
        float[] values = [.. Enumerable.Range(-1000, 2000).Select(i => Noise.Perlin(i * 0.01f, i * 0.007f))];
        Assert.All(values.Zip(values[1..]), pair => Assert.True(MathF.Abs(pair.First - pair.Second) < 0.03f));
        Assert.True(values.Max() - values.Min() > 0.4f);
    }
}
