namespace Velmora.Shop;

/// <summary>The street as the window or the open door shows it. Only the picture of the hour is kept.</summary>
sealed class Outside(Material material, string path)
{
    Texture? picture;
    string shown = "";

    /// <param name="hour">The end of the picture's name.</param>
    public void Show(string hour)
    {
        if ((hour == shown && picture.Exists()) || CounterArt.Load(path + hour) is not { } next)
            return;
        material.Texture = next;
        if (picture != next)
            picture?.Destroy();
        (picture, shown) = (next, hour);
    }

    public void Tint(Colour tint) => material.Colour = tint;
}
