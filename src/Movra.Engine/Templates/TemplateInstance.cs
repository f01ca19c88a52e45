namespace Movra.Engine.Templates;

/// <summary>
/// The objects and components of an instance that is being created, with the same indexes as in the template.
/// </summary>
internal readonly record struct TemplateInstance(SceneObject?[] Objects, Component[] Components);
