using System.Text;

namespace Velmora.Device;

/// <summary>The front door of the model format. The game only decodes; the workshop encodes.</summary>
public static partial class ModelTxtCodec
{
    public const string TextExt = ".txt", BytesExt = ".qem";

    /// <summary>A model file in either form.</summary>
    /// <exception cref="FormatException">Anything is wrong with it.</exception>
    public static QE_ModelData Decode(byte[]? bytes) =>
        bytes is [(byte)QE_ModelBase85.Marker, ..] ? Decode(Encoding.ASCII.GetString(bytes)) : QE_ModelBinary.FromBytes(bytes);

    public static QE_ModelData Decode(string? text) => QE_ModelBinary.FromText(text);

    public static Node DecodeToTemplate(byte[] bytes, Node? parent, out QE_ModelResources resources) =>
        QE_ModelBuild.Build(Decode(bytes), parent, out resources);

    public static Node DecodeToTemplate(string text, Node? parent, out QE_ModelResources resources) =>
        QE_ModelBuild.Build(Decode(text), parent, out resources);
}
