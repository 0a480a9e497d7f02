/*
 * Mirrors a mesh's streams and indices into driver buffers, tied together by one vertex array.
 * Bind is the way in: it binds the vertex array first, because attribute settings and the index
 * buffer's binding are recorded there, then lets UploadStream send what was edited and
 * UploadIndices run when the index version has moved. Release only queues the names in GlObject,
 * so it needs no GL.
 */
using Silk.NET.OpenGL;

namespace Engine;

// The card's copy of a mesh: one buffer for each stream that is used.
public sealed unsafe partial class Mesh
{
    /// <summary>
    /// The place in this array is also the attribute's location in the shader. Components is 0
    /// while the attribute is disabled.
    /// </summary>
    readonly (GlObject? Buffer, int Bytes, int Components)[] buffers = new (GlObject?, int, int)[StreamCount];
    GlObject? vertexArray, indexBuffer;
    int uploadedIndexVersion = -1, highestIndex;
    bool reportedBroken;

    /// <summary>Brings the card's copy up to date and binds it. False when the mesh can't be drawn.</summary>
    internal bool Bind(GL gl)
    {
        if (!Alive || VertexCount == 0)
            return false;
        vertexArray ??= new GlObject(ObjectIdentifier.VertexArray, gl.GenVertexArray());
        gl.BindVertexArray(vertexArray.Name);
        for (int i = 0; i < StreamCount; i++)
            UploadStream(gl, i);
        if (uploadedIndexVersion != IndexVersion)
            UploadIndices(gl);
        // Compared unsigned, so that a negative index fails too: with 4 vertices, 3 passes, while
        // 4 and -1 (4294967295) don't.
        if ((uint)highestIndex < (uint)VertexCount)
            return true;

        if (!reportedBroken)
            Log.Warn($"[graphics] {this} has {VertexCount} vertices but uses index {highestIndex}: it is left out");
        reportedBroken = true;
        return false;
    }

    private protected override void Release()
    {
        vertexArray?.Free();
        indexBuffer?.Free();
        foreach (var stream in buffers)
            stream.Buffer?.Free();
        Version++;
    }

    void UploadStream(GL gl, int index)
    {
        var stream = Stream(index);
        ref var card = ref buffers[index];
        // A stream with fewer entries than there are vertices counts as missing, or the card would
        // read past its end.
        int components = stream.Count >= VertexCount ? stream.Components : 0;
        if (components == 0)
        {
            if (card.Components != 0)
                gl.DisableVertexAttribArray((uint)index);
            // Being 0, it differs from the stream's components when the stream returns, so the
            // attribute is then enabled again even if no value was edited.
            card.Components = 0;
            // What a disabled attribute reads is undefined after any draw that had it enabled.
            float missing = index == ColourStream ? 1 : 0;
            gl.VertexAttrib4((uint)index, missing, missing, missing, missing);
            return;
        }
        if (components == card.Components && stream.StaleFrom >= stream.StaleTo)
            return;

        card.Buffer ??= new GlObject(ObjectIdentifier.Buffer, gl.GenBuffer());
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, card.Buffer.Name);
        int stride = components * sizeof(float), from = stream.StaleFrom, to = stream.StaleTo;
        fixed (float* values = stream.Floats)
        {
            // A full edit or a new size replaces the whole buffer; otherwise only the edited range
            // goes. With 3 components and entries 10 to 12 stale, that is 24 bytes at offset 120,
            // read from float 30 on.
            if (to - from == stream.Count || stream.Count * stride != card.Bytes)
                gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(card.Bytes = stream.Count * stride), values, Usage);
            else if (from < to)
                gl.BufferSubData(BufferTargetARB.ArrayBuffer, from * stride, (nuint)((to - from) * stride), values + from * components);
        }
        stream.MarkUploaded();
        gl.VertexAttribPointer((uint)index, components, VertexAttribPointerType.Float, false, 0, null);
        gl.EnableVertexAttribArray((uint)index);
        card.Components = components;
    }

    void UploadIndices(GL gl)
    {
        indexBuffer ??= new GlObject(ObjectIdentifier.Buffer, gl.GenBuffer());
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer.Name);
        fixed (int* values = indices)
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indexCount * sizeof(int)), values, Usage);
        uploadedIndexVersion = IndexVersion;

        // Found once for each upload, so that Bind can check the range without walking the indices
        // at every draw.
        uint highest = 0;
        foreach (int index in Indices)
            highest = Math.Max(highest, (uint)index);
        highestIndex = (int)highest;
    }

    BufferUsageARB Usage => Dynamic ? BufferUsageARB.DynamicDraw : BufferUsageARB.StaticDraw;
}
