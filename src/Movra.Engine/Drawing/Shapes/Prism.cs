using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A saddle roof whose ridge runs along x.</summary>
[TemplateKind("prism")]
public sealed class Prism : Shape
{
    /// <summary>The ridge's length as a part of the width: less than 1 slopes the ends too.</summary>
    public float Ridge { get; set; } = 1;

    protected override void Build(MeshBuilder builder) => builder.AddPrism(Size, Ridge);
}
