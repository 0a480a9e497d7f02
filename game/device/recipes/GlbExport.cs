namespace Velmora.Device;

/// <summary>Writes a node and all below it to a .glb file, for tools. Nothing in the game's own flow does.</summary>
public static class GlbExport
{
    /// <summary>Null when it is written, else what went wrong. An older file of that name is replaced.</summary>
    public static async Task<string?> Write(Node root, string path)
    {
        try
        {
            var captured = ModelTxtCodec.Capture(root, null);
            if (captured.Model is not { } model || !captured.Ok)
                return "the part could not be added: " + captured.Error;
            await Task.Run(() => File.WriteAllBytes(path, GlbFile.Write(model)));
            return null;
        }
        catch (Exception fault)
        {
            return $"{fault.GetType().Name}: {fault.Message}";
        }
    }
}
