using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Widgets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Caches an image of widgets that rarely change. The main screen has dozens of widget batches and many overlapping
/// clouds, which would otherwise be drawn in every frame.
/// </summary>
internal sealed class StaticWidgetCache
{
    /// <summary>
    /// Minimum area to draw, as a multiple of the window's area. Drawing less is faster than copying a cached image to
    /// the window.
    /// </summary>
    private const float MinFillCost = 1.5f;

    /// <summary>
    /// Side length in pixels of the squares into which the image is divided. Only squares that aren't empty are copied
    /// to the window.
    /// </summary>
    private const int SquareSize = 16;

    private readonly List<Vector2> _vertexPositions = [];
    private RenderTexture? _image;
    private VertexBuffer? _squareVertices;
    private bool[] _usedSquares = [];
    private long _hash;
    private bool _isStale;

    /// <summary>
    /// Finds the consecutive static widget batches that take the most time to draw. The range is empty if caching them
    /// isn't worth it.
    /// </summary>
    /// <param name="drawables">What the camera sees, in drawing order.</param>
    public (int Start, int End) ChooseBatches(List<SceneRenderer.VisibleDrawable> drawables, in DrawContext context)
    {
        var (start, hash, fillCost) = (0, 0L, 0f);
        var bestRange = (Start: 0, End: 0, Hash: 0L, FillCost: 0f);
        for (var i = 0; i <= drawables.Count; i++)
        {
            if (i < drawables.Count && drawables[i].Drawable is WidgetBatch batch
                && batch.UpdateStability(context, out var batchHash))
            {
                hash = SceneRenderer.CombineHash(hash, batchHash);
                fillCost += batch.FillCost;
                continue;
            }
            if (fillCost > bestRange.FillCost)
                bestRange = (start, i, hash, fillCost);
            start = i + 1;
            hash = 0;
            fillCost = 0;
        }
        if (bestRange.FillCost < MinFillCost)
        {
            Dispose();
            return default;
        }
        _isStale |= bestRange.Hash != _hash;
        _hash = bestRange.Hash;
        return (bestRange.Start, bestRange.End);
    }

    /// <summary>
    /// Prepares the image for this frame. If this returns true, draw the chosen batches and then call <see
    /// cref="End"/>.
    /// </summary>
    public bool Begin(int width, int height)
    {
        if (_image == null || (_image.Width, _image.Height) != (width, height) || !_image.IsCreated)
        {
            Dispose();
            _image = new RenderTexture(width, height, hasDepth: false);
            _isStale = true;
        }
        if (!_isStale)
            return false;
        _isStale = false;
        _image.Begin();
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        return true;
    }

    /// <summary>Ends the drawing to the image and determines which of its squares aren't empty.</summary>
    public void End(ReadOnlySpan<SceneRenderer.VisibleDrawable> batches, in DrawContext context)
    {
        var (columns, rows) =
            ((_image!.Width + SquareSize - 1) / SquareSize, (_image.Height + SquareSize - 1) / SquareSize);
        if (_usedSquares.Length != columns * rows)
            _usedSquares = new bool[columns * rows];
        Array.Clear(_usedSquares);
        foreach (var item in batches)
            ((WidgetBatch)item.Drawable).MarkCoveredSquares(context, _usedSquares, columns, SquareSize);
        _vertexPositions.Clear();
        var size = new Vector2(_image.Width, _image.Height) / SquareSize;
        for (var row = 0; row < rows; row++)
            for (var (from, to) = (0, 0); from < columns; from = to + 1)
            {
                for (to = from; to < columns && _usedSquares[row * columns + to];)
                    to++;
                if (to > from)
                {
                    _vertexPositions.Add(new Vector2(from, row) / size);
                    _vertexPositions.Add(new Vector2(from, row + 1) / size);
                    _vertexPositions.Add(new Vector2(to, row + 1) / size);
                    _vertexPositions.Add(new Vector2(to, row) / size);
                }
            }
        _squareVertices ??= new VertexBuffer(dynamic: true, VertexAttribute.Uv);
        _squareVertices.Write<Vector2>(CollectionsMarshal.AsSpan(_vertexPositions));
    }

    /// <summary>Draws the image on top of the target.</summary>
    public void DrawImage()
    {
        var shader = Shader.Find("Over");
        shader.Use();
        shader.Set(Shader.MainTexture, _image);
        _squareVertices!.DrawQuads(0, _squareVertices.Count / 4);
    }

    public void Dispose()
    {
        _image?.Release();
        _squareVertices?.Dispose();
        (_image, _squareVertices) = (null, null);
    }
}
