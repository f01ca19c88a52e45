using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Shows a flat image in the scene: a texture, or a sprite by name.</summary>
[TemplateKind("billboard")]
public sealed class Billboard : QuadRenderer
{
    private string _sprite = "";
    private Rect _uv = new(0, 0, 1, 1);

    public Texture? Texture { get; set; }

    /// <summary>Name of a sprite from any atlas. An unknown sprite isn't drawn.</summary>
    public string Sprite
    {
        get => _sprite;
        set
        {
            _sprite = value;
            _uv = new Rect(0, 0, 1, 1);
            Texture = null;
            if (value.Length == 0 || AssetStore.Current.FindSprite(value) is not { } found)
                return;
            var (atlas, sprite) = found;
            Texture = atlas.Texture;
            var (width, height) = ((float)Texture.Width, (float)Texture.Height);
            _uv = new Rect(sprite.X / width, 1 - (sprite.Y + sprite.Height) / height, sprite.Width / width,
                sprite.Height / height);
        }
    }

    public Vector2 Size { get; set; } = Vector2.One;

    public Color Color { get; set; } = Color.White;

    /// <summary>Whether the image always faces the camera.</summary>
    public bool FacesCamera { get; set; } = true;

    /// <summary>
    /// Whether an image that faces the camera is rotated so that its right side points in its object's forward
    /// direction.
    /// </summary>
    public bool Aims { get; set; }

    protected override Texture? ShownTexture => Texture;

    protected override void AddQuads(in DrawContext context)
    {
        if (Texture == null && _sprite.Length > 0)
            return;
        var scale = Transform.WorldScale;
        var rotation = FacesCamera ? context.Camera.Transform.Rotation : Transform.Rotation;
        if (FacesCamera && Aims
            && context.Camera.Transform.InverseTransformDirection(Transform.Forward) is var direction)
            rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));
        var right = Vector3.Transform(Vector3.UnitX, rotation) * (Size.X / 2 * scale.X);
        var up = Vector3.Transform(Vector3.UnitY, rotation) * (Size.Y / 2 * scale.Y);
        var center = Transform.Position;
        var color = MeshVertex.PackColor(Color, Color.A);
        AddQuad(new(center - right - up, new(_uv.X, _uv.Y), color),
            new(center - right + up, new(_uv.X, _uv.Top), color),
            new(center + right + up, new(_uv.Right, _uv.Top), color),
            new(center + right - up, new(_uv.Right, _uv.Y), color));
    }
}
