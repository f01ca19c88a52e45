using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A gable roof whose ridge runs along x.</summary>
[TemplateKind("prism")]
public sealed class Prism : Shape
{
    /// <summary>Length of the ridge as a fraction of the width. Below 1 the ends slope too.</summary>
    public float Ridge { get; set; } = 1;

    protected override void Build(MeshBuilder builder) => builder.AddPrism(Size, Ridge);
}
