using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>The state of the graphics device. Only for code that runs with a window, on the loop's thread.</summary>
public sealed unsafe class GraphicsDevice : IDisposable
{
    // The numbers of the blend equations, which the binding doesn't name.
    private const int Add = 0x8006;
    private const int Min = 0x8007;
    private const int DstColor = 0x0306;

    private const string Library = "libGL.so.1";

    /// <summary>
    /// Corners after which the device is told to begin. One in software would else colour nothing until the picture is
    /// complete.
    /// </summary>
    private const int MaxWaiting = 50_000;

    private readonly ConcurrentQueue<(Action<uint> Release, uint Id)> _leftovers = new();
    private readonly uint[] _textures = new uint[8];
    private readonly bool _canFlush = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _);
    private int _flushed;
    private int _slot;
    private VertexBuffer? _whole;
    private uint _quadIndexes;
    private uint _program;
    private BlendKind? _blend;
    private CullKind? _cull;
    private bool? _depthTest;
    private bool? _depthWrite;

    public GraphicsDevice()
    {
        if (!GameHost.Current.HasWindow)
            throw new InvalidOperationException("there is no window to draw in");
        White = Rlgl.GetTextureIdDefault();
        // Vertices without a colour of their own are white.
        var white = stackalloc float[] { 1, 1, 1, 1 };
        Rlgl.SetVertexAttributeDefault(VertexAttribute.ColorSlot, white, (int)ShaderUniformDataType.Vec4, 4);
    }

    public static GraphicsDevice Current => GameHost.Current.Service<GraphicsDevice>();

    /// <summary>A single white pixel.</summary>
    public uint White { get; }

    public bool IsClosed { get; private set; }

    /// <summary>Draw calls and corners since the frame began.</summary>
    public int DrawCalls { get; private set; }

    public int DrawnVertices { get; private set; }

    /// <summary>The corners 0 1 2, 0 2 3 of quad after quad.</summary>
    internal uint QuadIndexes => _quadIndexes != 0 ? _quadIndexes : _quadIndexes = LoadQuadIndexes();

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
            // Alpha adds up by itself, so that a render texture holds colours with their alpha already in them.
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
            var equation = value == BlendKind.Min ? Min : Add;
            Rlgl.SetBlendFactorsSeparate(source, target, sourceAlpha, targetAlpha, equation, equation);
            Rlgl.SetBlendMode(BlendMode.CustomSeparate);
            // That call ends the library's own batch, which leaves no shader in use.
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
            // The device counts counter-clockwise faces as front ones.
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
    /// Draws only within a rectangle of the target's pixels from its lower left corner; null for all of it.
    /// </summary>
    public void SetScissor(Rect? pixels)
    {
        if (pixels is not { } r)
        {
            Rlgl.DisableScissorTest();
            return;
        }
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)r.X, (int)r.Y, (int)MathF.Ceiling(r.Width), (int)MathF.Ceiling(r.Height));
    }

    /// <summary>Puts a texture where the shader's sampler of this number reads it.</summary>
    public void BindTexture(int slot, uint texture)
    {
        if (_textures[slot] == texture)
            return;
        _textures[slot] = texture;
        _slot = slot;
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
    }

    /// <summary>
    /// Draws one quad over the whole target with the shader in use, whose uv runs from (0, 0) to (1, 1).
    /// </summary>
    public void DrawFullscreenQuad()
    {
        if (_whole is not { IsAlive: true })
        {
            _whole = new VertexBuffer(dynamic: false, VertexAttribute.Uv);
            _whole.Write<Vector2>([new(0, 0), new(0, 1), new(1, 1), new(1, 0)]);
        }
        _whole.DrawQuads(0, 1);
    }

    public void Dispose()
    {
        ReleaseLeftovers();
        IsClosed = true;
    }

    /// <summary>Forgets what is set, since others may have touched the device between frames.</summary>
    internal void BeginFrame()
    {
        DrawCalls = DrawnVertices = _flushed = 0;
        ReleaseLeftovers();
        Reset();
    }

    /// <summary>
    /// Call it after loading or changing a texture, which takes the place of the one that was bound last.
    /// </summary>
    internal void RestoreTexture()
    {
        if (_textures[_slot] != uint.MaxValue)
            Rlgl.EnableTexture(_textures[_slot]);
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
        if (!_canFlush || DrawnVertices - _flushed < MaxWaiting)
            return;
        _flushed = DrawnVertices;
        glFlush();
    }

    internal void ReleaseLater(Action<uint> release, uint id)
    {
        if (!IsClosed)
            _leftovers.Enqueue((release, id));
    }

    private void ReleaseLeftovers()
    {
        while (_leftovers.TryDequeue(out var leftover))
            leftover.Release(leftover.Id);
    }

    private static uint LoadQuadIndexes()
    {
        var indexes = new ushort[VertexBuffer.MaxQuads * 6];
        for (var quad = 0; quad < VertexBuffer.MaxQuads; quad++)
        {
            var (i, corner) = (quad * 6, quad * 4);
            indexes[i] = indexes[i + 3] = (ushort)corner;
            indexes[i + 1] = (ushort)(corner + 1);
            indexes[i + 2] = indexes[i + 4] = (ushort)(corner + 2);
            indexes[i + 5] = (ushort)(corner + 3);
        }
        fixed (ushort* data = indexes)
            return Rlgl.LoadVertexBufferElement(data, indexes.Length * sizeof(ushort), false);
    }

    [DllImport(Library)]
    private static extern void glFlush();
}
