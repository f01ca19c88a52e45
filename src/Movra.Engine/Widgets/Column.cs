using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>Arranges its children below each other, from the top down.</summary>
[TemplateKind("column")]
public sealed class Column() : StackLayout(StackAlign.Start)
{
    private protected override bool IsRow => false;
}
