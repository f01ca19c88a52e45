using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Widgets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// The widgets of a camera that rarely change, as one picture. A main screen has dozens of runs and clouds lie upon
/// clouds, which would all be drawn anew in each frame.
/// </summary>
internal sealed class StaticWidgetCache
{
    /// <summary>
    /// With less to draw than this, as shares of the window, drawing it is quicker than putting a picture over it.
    /// </summary>
    private const float MinFillCost = 1.5f;

    /// <summary>
    /// The side of the squares, in pixels, that are put on the window only where something lies in them.
    /// </summary>
    private const int Square = 16;

    private readonly List<Vector2> _corners = [];
    private RenderTexture? _picture;
    private VertexBuffer? _squares;
    private bool[] _taken = [];
    private long _state;
    private bool _isStale;

    /// <summary>
    /// Chooses the calm runs in a row that are the most work; it is empty when keeping them wouldn't pay.
    /// </summary>
    /// <param name="drawables">What the camera sees, in drawing order.</param>
    public (int Start, int End) Choose(List<SceneRenderer.Item> drawables, in DrawContext context)
    {
        var (start, state, work) = (0, 0L, 0f);
        var best = (Start: 0, End: 0, State: 0L, Work: 0f);
        for (var i = 0; i <= drawables.Count; i++)
        {
            if (i < drawables.Count && drawables[i].Drawable is WidgetBatch run
                && run.IsCacheable(context, out var look))
            {
                state = SceneRenderer.CombineHash(state, look);
                work += run.FillCost;
                continue;
            }
            if (work > best.Work)
                best = (start, i, state, work);
            start = i + 1;
            state = 0;
            work = 0;
        }
        if (best.Work < MinFillCost)
        {
            Dispose();
            return default;
        }
        _isStale |= best.State != _state;
        _state = best.State;
        return (best.Start, best.End);
    }

    /// <summary>True when the runs have to be drawn now, after this call.</summary>
    public bool Begin(int width, int height)
    {
        if (_picture == null || (_picture.Width, _picture.Height) != (width, height) || !_picture.IsCreated)
        {
            Dispose();
            _picture = new RenderTexture(width, height, hasDepth: false);
            _isStale = true;
        }
        if (!_isStale)
            return false;
        _isStale = false;
        _picture.Begin();
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        return true;
    }

    /// <summary>Ends the drawing that <see cref="Begin"/> asked for.</summary>
    public void End(ReadOnlySpan<SceneRenderer.Item> runs, in DrawContext context)
    {
        var (columns, rows) = ((_picture!.Width + Square - 1) / Square, (_picture.Height + Square - 1) / Square);
        if (_taken.Length != columns * rows)
            _taken = new bool[columns * rows];
        Array.Clear(_taken);
        foreach (var item in runs)
            ((WidgetBatch)item.Drawable).MarkTaken(context, _taken, columns, Square);
        _corners.Clear();
        var size = new Vector2(_picture.Width, _picture.Height) / Square;
        for (var row = 0; row < rows; row++)
            for (var (from, to) = (0, 0); from < columns; from = to + 1)
            {
                for (to = from; to < columns && _taken[row * columns + to];)
                    to++;
                if (to > from)
                {
                    _corners.Add(new Vector2(from, row) / size);
                    _corners.Add(new Vector2(from, row + 1) / size);
                    _corners.Add(new Vector2(to, row + 1) / size);
                    _corners.Add(new Vector2(to, row) / size);
                }
            }
        _squares ??= new VertexBuffer(dynamic: true, VertexAttribute.Uv);
        _squares.Write<Vector2>(CollectionsMarshal.AsSpan(_corners));
    }

    /// <summary>Puts the picture over what is in the target.</summary>
    public void Show()
    {
        var shader = Shader.Find("Over");
        shader.Use();
        shader.Set(Shader.MainTexture, _picture);
        _squares!.DrawQuads(0, _squares.Count / 4);
    }

    public void Dispose()
    {
        _picture?.Release();
        _squares?.Dispose();
        (_picture, _squares) = (null, null);
    }
}
