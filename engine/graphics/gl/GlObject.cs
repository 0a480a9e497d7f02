using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A name that the driver gave out. Only the engine's thread may talk to the driver, so one that is freed, or forgotten by its owner,
/// waits in a queue until the next draw.
/// </summary>
sealed class GlObject
{
    static readonly ConcurrentQueue<(ObjectIdentifier Kind, uint Name)> Freed = new();

    readonly ObjectIdentifier kind;

    public GlObject(ObjectIdentifier kind, uint name)
    {
        (this.kind, Name) = (kind, name);
        Count++;
    }

    ~GlObject() => Free();

    /// <summary>How many the driver holds.</summary>
    public static int Count { get; private set; }

    public uint Name { get; private set; }

    public void Free()
    {
        if (Name != 0)
            Freed.Enqueue((kind, Name));
        Name = 0;
    }

    public static void DeleteFreed(GL gl)
    {
        while (Freed.TryDequeue(out var freed))
        {
            Count--;
            switch (freed.Kind)
            {
                case ObjectIdentifier.Buffer: gl.DeleteBuffer(freed.Name); break;
                case ObjectIdentifier.VertexArray: gl.DeleteVertexArray(freed.Name); break;
                case ObjectIdentifier.Texture: gl.DeleteTexture(freed.Name); break;
                case ObjectIdentifier.Renderbuffer: gl.DeleteRenderbuffer(freed.Name); break;
                case ObjectIdentifier.Framebuffer: gl.DeleteFramebuffer(freed.Name); break;
            }
        }
    }
}
