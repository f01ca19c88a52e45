using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Sets the state of the graphics device. Use it only with a window and on the thread that runs the frames.
/// </summary>
public sealed unsafe class GraphicsDevice : IDisposable
{
    // OpenGL constants that the Raylib binding doesn't define.
    private const int AddEquation = 0x8006;
    private const int MinEquation = 0x8007;
    private const int DstColor = 0x0306;

    private const string OpenGlLibrary = "libGL.so.1";

    /// <summary>
    /// Number of vertices after which the device is told to start drawing. Otherwise a software renderer would do
    /// nothing until the frame is complete.
    /// </summary>
    private const int MaxUnflushedVertices = 50_000;

    private readonly ConcurrentQueue<(Action<uint> Release, uint Id)> _pendingReleases = new();
    private readonly uint[] _textures = new uint[8];
    private readonly bool _canFlush = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(OpenGlLibrary, out _);
    private int _flushedVertices;
    private int _activeSlot;
    private VertexBuffer? _fullscreenQuad;
    private uint _quadIndexBuffer;
    private uint _program;
    private BlendKind? _blend;
    private CullKind? _cull;
    private bool? _depthTest;
    private bool? _depthWrite;

    public GraphicsDevice()
    {
        if (!GameHost.Current.HasWindow)
            throw new InvalidOperationException("the graphics device needs a window");
        WhiteTexture = Rlgl.GetTextureIdDefault();
        // Makes vertices without a colour white.
        var white = stackalloc float[] { 1, 1, 1, 1 };
        Rlgl.SetVertexAttributeDefault(VertexAttribute.ColorSlot, white, (int)ShaderUniformDataType.Vec4, 4);
    }

    public static GraphicsDevice Current => GameHost.Current.GetService<GraphicsDevice>();

    /// <summary>Id of a texture that consists of a single white pixel.</summary>
    public uint WhiteTexture { get; }

    public bool IsClosed { get; private set; }

    /// <summary>Number of draw calls since the frame began.</summary>
    public int DrawCalls { get; private set; }

    public int DrawnVertices { get; private set; }

    /// <summary>Id of an index buffer that draws every four vertices as the triangles 0 1 2 and 0 2 3.</summary>
    internal uint QuadIndexBuffer => _quadIndexBuffer != 0 ? _quadIndexBuffer : _quadIndexBuffer = LoadQuadIndexes();

    public BlendKind Blend
    {
        set
        {
            if (_blend == value)
                return;
            _blend = value;
            if (value == BlendKind.None)
            {
                Rlgl.DisableColorBlend();
                return;
            }
            Rlgl.EnableColorBlend();
            // Blends alpha separately, so that a render texture contains colours multiplied by their alpha.
            var (source, target) = value switch
            {
                BlendKind.Alpha => (Rlgl.SRC_ALPHA, Rlgl.ONE_MINUS_SRC_ALPHA),
                BlendKind.Additive => (Rlgl.SRC_ALPHA, Rlgl.ONE),
                BlendKind.Multiply => (DstColor, Rlgl.ZERO),
                BlendKind.Min => (Rlgl.ONE, Rlgl.ONE),
                _ => (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA),
            };
            var (sourceAlpha, targetAlpha) = value is BlendKind.Additive or BlendKind.Multiply
                ? (Rlgl.ZERO, Rlgl.ONE)
                : (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA);
            var equation = value == BlendKind.Min ? MinEquation : AddEquation;
            Rlgl.SetBlendFactorsSeparate(source, target, sourceAlpha, targetAlpha, equation, equation);
            Rlgl.SetBlendMode(BlendMode.CustomSeparate);
            // Forgets the known state: SetBlendMode also draws Raylib's own batch, which changes the shader and the
            // textures.
            ForgetTextures();
            _program = uint.MaxValue;
        }
    }

    public CullKind Cull
    {
        set
        {
            if (_cull == value)
                return;
            _cull = value;
            if (value == CullKind.None)
            {
                Rlgl.DisableBackfaceCulling();
                return;
            }
            Rlgl.EnableBackfaceCulling();
            // OpenGL considers counter-clockwise faces as front faces, so the two values are swapped.
            Rlgl.SetCullFace(value == CullKind.Back ? 0 : 1);
        }
    }

    public bool DepthTest
    {
        set
        {
            if (_depthTest == value)
                return;
            _depthTest = value;
            if (value)
                Rlgl.EnableDepthTest();
            else
                Rlgl.DisableDepthTest();
        }
    }

    public bool DepthWrite
    {
        set
        {
            if (_depthWrite == value)
                return;
            _depthWrite = value;
            if (value)
                Rlgl.EnableDepthMask();
            else
                Rlgl.DisableDepthMask();
        }
    }

    /// <summary>
    /// Limits drawing to a rectangle, in pixels from the lower left corner of the target. Null removes the limit.
    /// </summary>
    public void SetScissor(Rect? pixels)
    {
        if (pixels is not { } rect)
        {
            Rlgl.DisableScissorTest();
            return;
        }
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)rect.X, (int)rect.Y, (int)MathF.Ceiling(rect.Width), (int)MathF.Ceiling(rect.Height));
    }

    /// <summary>Binds a texture to a slot, from which a shader's sampler reads it.</summary>
    public void BindTexture(int slot, uint texture)
    {
        if (_textures[slot] == texture)
            return;
        _textures[slot] = texture;
        _activeSlot = slot;
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
    }

    /// <summary>
    /// Draws one quad over the whole target with the current shader. Its texture coordinates range from (0, 0) to (1,
    /// 1).
    /// </summary>
    public void DrawFullscreenQuad()
    {
        if (_fullscreenQuad is not { IsAlive: true })
        {
            _fullscreenQuad = new VertexBuffer(dynamic: false, VertexAttribute.Uv);
            _fullscreenQuad.Write<Vector2>([new(0, 0), new(0, 1), new(1, 1), new(1, 0)]);
        }
        _fullscreenQuad.DrawQuads(0, 1);
    }

    public void Dispose()
    {
        ReleasePending();
        IsClosed = true;
    }

    /// <summary>
    /// Prepares for a new frame. Forgets the known device state, because other code may have changed it between frames.
    /// </summary>
    internal void BeginFrame()
    {
        DrawCalls = DrawnVertices = _flushedVertices = 0;
        ReleasePending();
        Reset();
    }

    /// <summary>
    /// Binds the current texture again. Call this after loading or changing another texture, which binds that texture
    /// instead.
    /// </summary>
    internal void RestoreTexture()
    {
        if (_textures[_activeSlot] != uint.MaxValue)
            Rlgl.EnableTexture(_textures[_activeSlot]);
    }

    private void ForgetTextures() => Array.Fill(_textures, uint.MaxValue);

    private void Reset()
    {
        ForgetTextures();
        _program = uint.MaxValue;
        _blend = null;
        _cull = null;
        _depthTest = _depthWrite = null;
    }

    internal void UseProgram(uint program)
    {
        if (_program == program)
            return;
        _program = program;
        Rlgl.EnableShader(program);
    }

    internal void CountDraw(int vertices)
    {
        DrawCalls++;
        DrawnVertices += vertices;
        if (!_canFlush || DrawnVertices - _flushedVertices < MaxUnflushedVertices)
            return;
        _flushedVertices = DrawnVertices;
        glFlush();
    }

    internal void ReleaseLater(Action<uint> release, uint id)
    {
        if (!IsClosed)
            _pendingReleases.Enqueue((release, id));
    }

    private void ReleasePending()
    {
        while (_pendingReleases.TryDequeue(out var pending))
            pending.Release(pending.Id);
    }

    private static uint LoadQuadIndexes()
    {
        var indexes = new ushort[VertexBuffer.MaxQuads * 6];
        for (var quad = 0; quad < VertexBuffer.MaxQuads; quad++)
        {
            var (i, vertex) = (quad * 6, quad * 4);
            indexes[i] = indexes[i + 3] = (ushort)vertex;
            indexes[i + 1] = (ushort)(vertex + 1);
            indexes[i + 2] = indexes[i + 4] = (ushort)(vertex + 2);
            indexes[i + 5] = (ushort)(vertex + 3);
        }
        fixed (ushort* data = indexes)
            return Rlgl.LoadVertexBufferElement(data, indexes.Length * sizeof(ushort), false);
    }

    [DllImport(OpenGlLibrary)]
    private static extern void glFlush();
}
